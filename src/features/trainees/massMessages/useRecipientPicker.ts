import { computed, reactive, ref } from 'vue'
import type { StudentRecord } from '@/api/types/student'
import { apiRequest } from '@/common/request'
import { useBusy } from '@/composables/useBusy'
import { useLeave } from '@/composables/useLeave'
import { usePagedList } from '@/composables/usePagedList'
import { useTicks } from '@/composables/useTicks'
import { toast } from '@/platform/feedback'
import { setPageTitle } from '@/platform/page'
import { withLoading } from '@/platform/withLoading'
import { SearchBy } from '../list/traineeFilter'
import { addMembers } from '../tags/tagRequests'
import { openGroupSend } from './recipients'

export type PickerQueryKey = 'type' | 'id' | 'nikeName' | 'columnIndex' | 'campIndex' | 'search' | 'colleagueId'
export type RecipientPicker = ReturnType<typeof useRecipientPicker>

const positionOf = (text = '') => (/^\d+$/.test(text) ? Number(text) : undefined)

/** Ticks trainees, to write to them or to add them to a tag. Only ticks among the loaded rows count. */
export function useRecipientPicker(query: Partial<Record<PickerQueryKey, string>>) {
  const { id: labelId = '', nikeName, search = '', colleagueId } = query
  const addsMembers = query.type === 'addMember'
  const text = ref(search)
  const leave = useLeave()
  const confirming = useBusy()

  /** The trainee list gives the name of the colleague whose trainees it shows. Any other text searches among all. */
  const filter = () =>
    colleagueId && text.value === search
      ? { search_field: SearchBy.colleague.id, search: colleagueId }
      : { search: text.value || undefined }

  const list = usePagedList(
    async (params) => {
      if (addsMembers && !labelId) return { data: [] }
      const positions = { column_index: positionOf(query.columnIndex), camp_index: positionOf(query.campIndex) }
      return apiRequest('getStudentList', { ...params, ...positions })
    },
    { filter, pageSize: 20, endBy: 'emptyPage', idOf: ({ id }) => id },
  )

  const ticks = useTicks(() => list.rows)
  const places = computed(() => new Map(list.rows.map(({ id }, place) => [String(id), place])))
  // Derived from the ticks, not the rows, so that a tick costs the same however long the list is.
  const selection = computed(() =>
    [...ticks.ids]
      .flatMap((id) => places.value.get(id) ?? [])
      .sort((a, b) => a - b)
      .flatMap((place) => list.rows[place] ?? []),
  )

  /** "全选" also drops the ticks of trainees whom a search hides. */
  function tickAll(ticked: boolean) {
    if (!list.rows.length) return
    ticks.clear()
    ticks.all = ticked
  }

  async function addToTag(trainees: StudentRecord[]) {
    if (await withLoading(() => addMembers(labelId, trainees))) await leave.now()
  }

  async function confirmRecipients() {
    if (!selection.value.length) return toast('请先选择学员')
    await (addsMembers ? addToTag : openGroupSend)(selection.value)
  }

  if (addsMembers && nikeName) setPageTitle(nikeName)

  const confirm = () => confirming.run(confirmRecipients)
  return reactive({ addsMembers, text, list, ticks, selection, tickAll, confirm })
}
