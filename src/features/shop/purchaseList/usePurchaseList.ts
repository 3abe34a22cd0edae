/*
 * Drives the purchase list page: it loads the groups, passes edits of their lines to useCartEdits,
 * and removes the selected lines. The loaded list is the shared state, from which the groups, the
 * selection and the rows to edit are derived. Successful edits and deletions load it again.
 */
import { computed, reactive, ref } from 'vue'
import { apiRequest } from '@/common/request'
import { useBusy } from '@/composables/useBusy'
import { useResource } from '@/composables/useResource'
import { confirm, toast } from '@/platform/feedback'
import { withLoading } from '@/platform/withLoading'
import { asList } from '@/utils/loose'
import { idsQuery } from '@/utils/url'
import { isAllCheck, rowsOf, selectedRows } from './cart'
import { useCartEdits } from './cartEdits'

export function usePurchaseList() {
  const list = useResource(loadCartList, { onReturn: 'load' })
  const groups = computed(() => list.data ?? [])
  const isEdit = ref(false)
  const refreshing = ref(false)
  // The length check is needed because every is true for an empty list, which would show
  // everything as selected when there is nothing to select.
  const isEverythingSelected = computed(() => groups.value.length > 0 && groups.value.every(isAllCheck))
  const deleting = useBusy()
  // The rows are passed as a function, so edits work on the lines of the latest load and not on
  // those present at setup.
  const { changeQuantity, select } = useCartEdits(() => rowsOf(...groups.value), list.load)

  async function loadCartList() {
    return asList((await apiRequest('getCartList')).data)
  }

  async function refresh() {
    refreshing.value = true
    await list.load()
    refreshing.value = false
  }

  // The question comes first even when nothing is ticked; the toast for an empty selection follows
  // the consent, and no request is made then.
  async function deleteSelected() {
    // Read before the question, beneath which the list may load again.
    const ids = selectedRows(...groups.value).map(({ id }) => id)
    if (!(await confirm({ content: '确定移出清单？' }))) return
    if (!ids.length) return toast('未选择药品')

    // Edit mode ends and the list loads again only after the deletion; if the request throws,
    // neither happens.
    await withLoading(() => apiRequest('delCarts', { _url: idsQuery(ids) }))
    isEdit.value = false
    await list.load()
  }

  // Wrapping in reactive unwraps the refs, so users read these fields without .value.
  // Destructuring them would lose the updates.
  return reactive({
    list,
    groups,
    isEdit,
    refreshing,
    isEverythingSelected,
    refresh,
    changeQuantity,
    select,
    selectEverything: (selected: boolean) => select(rowsOf(...groups.value), selected),
    deleteSelected: () => deleting.run(deleteSelected),
  })
}
