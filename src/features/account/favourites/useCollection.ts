/*
 * Runs a list of saved products with an editing mode in which ticked entries can be deleted.
 * `kind` supplies the requests and ids, and each page of rows passes through `toEntry` before it
 * is listed.
 */
import { ref } from 'vue'
import { apiRequest, tryRequest } from '@/common/request'
import { useBusy } from '@/composables/useBusy'
import { usePagedList } from '@/composables/usePagedList'
import { useTicks } from '@/composables/useTicks'
import { confirm, toast, toastError, toastSuccess } from '@/platform/feedback'
import { asList, isPresent } from '@/utils/loose'
import { idsQuery } from '@/utils/url'
import { toEntry, type CollectionKind } from './entries'

export function useCollection(kind: CollectionKind) {
  const entries = usePagedList(
    async (paging) => ({ data: asList((await apiRequest(kind.listEntry, paging)).data).map(toEntry) }),
    { idOf: ({ id }) => id, onReturn: 'keep', onFailure: () => toastError('加载失败', { duration: 1000 }) },
  )
  const ticks = useTicks(() => entries.rows)
  const editing = ref(false)
  const removing = useBusy()

  function edit(on: boolean) {
    editing.value = on
    // Ticks are cleared on entering and on leaving, so none carries over into the next round of
    // editing.
    ticks.clear()
  }

  async function remove() {
    // Entries without a usable id are left out; if none remains, nothing is asked or sent.
    const ids = ticks.chosen().map(kind.deletionId).filter(isPresent)
    if (!ids.length) return toast('请选择要删除的商品')
    if (!(await confirm({ title: '确认删除', content: '确定要删除选中的商品吗？' }))) return
    // A failure returns before editing ends, so the ticks remain for another try.
    if (!(await tryRequest(kind.deleteEntry, { _url: idsQuery(ids) }))) return toastError('删除失败')

    toastSuccess('删除成功')
    edit(false)
    // Reload rather than refresh: a failed refresh would leave the deleted entries on screen.
    void entries.reload()
  }

  return { entries, ticks, editing, edit, remove: () => removing.run(remove) }
}
