/*
 * Lists the trainees of a camp period, keeps track of the ticked ones and sends them the stored
 * lesson as a card. `send` builds the card first, so nothing is broadcast when that fails. After a
 * short pause it leaves the picker, broadcasts the message, and switches to the message tab if the
 * user is still where the picker left them.
 */
import { reactive, ref, watch } from 'vue'
import { apiRequest } from '@/common/request'
import { useBusy } from '@/composables/useBusy'
import { useLeave } from '@/composables/useLeave'
import { usePagedList } from '@/composables/usePagedList'
import { useTicks } from '@/composables/useTicks'
import { sendBroadcast, unionIdsOf } from '@/features/messaging/massMessages/sendBroadcast'
import { toast, toastSuccess } from '@/platform/feedback'
import { switchTab, topPage } from '@/platform/navigation'
import { storage } from '@/platform/storage'
import { withLoading } from '@/platform/withLoading'
import { useUserStore } from '@/store/user'
import { sleep } from '@/utils/async'
import { shareCardText } from '@/utils/shareCard'
import { createLessonCard } from '../cards/lessonCard'
import { log } from './share'

export type TraineeShareQuery = Partial<Record<'column_id' | 'pharmacy_id' | 'name' | 'period_id', string>>

const FILTERS = {
  全部: { show_period_complete: true },
  已完播: { complete: true, show_period_complete: false },
  未完播: { complete: false, show_period_complete: false },
}

type Filter = keyof typeof FILTERS

/**
 * The keys of `FILTERS` serve as both label and value, so a new filter gets its tab by itself.
 */
export const FILTER_TABS = (Object.keys(FILTERS) as Filter[]).map((value) => ({ label: value, value }))

const TOAST_MS = 800
const TEXT_MESSAGE = 1

/** Sends the lesson that the column page has stored, as a card, into the chats of the ticked trainees. */
export function useTraineeShare({ column_id, pharmacy_id, period_id = '' }: TraineeShareQuery) {
  // Read once at setup. If no lesson is stored, `makeCard` yields nothing and `send` reports a
  // failed share.
  const lesson = storage.get('shareSheetItem')
  const filter = ref<Filter>('全部')
  const list = usePagedList(
    (paging) =>
      apiRequest('getStudentList', { ...paging, pharmacy_id, column_id, period_id, ...FILTERS[filter.value] }),
    { idOf: ({ id }) => id, onFailure: (error) => log.error('获取学员列表失败:', error) },
  )
  const ticks = useTicks(() => list.rows)
  const sending = useBusy()
  const page = useLeave()

  watch(filter, list.reload)
  // Ticks belong to the rows on show, so a new filter or a refresh drops them. Otherwise trainees
  // no longer in view could be sent the card.
  watch([filter, () => list.refreshing], ticks.clear)

  const makeCard = async () =>
    lesson && createLessonCard({ lesson, periodId: period_id, sharerId: useUserStore().userId ?? '' })

  async function send() {
    const union_ids = unionIdsOf(ticks.chosen())
    // The toast appears only when somebody is ticked but none of them has a union id. With no
    // ticks at all, the tap has no effect.
    if (!union_ids.length) return ticks.count && toast('所选学员尚未绑定微信')

    const card = await withLoading(makeCard, '生成分享中...').catch((error) => log.error('分享课程失败:', error))
    if (!card) return toast('分享失败')
    toastSuccess('已生成分享信息')

    // The message is sent even if the user goes on to another page; only the switch to the message tab is then skipped.
    await sleep(TOAST_MS)
    // Noted before leaving and compared after the broadcast. It is false when the user had already
    // left during the pause, so the comparison fails and no page moves.
    const next = page.isOnTop() && topPage(1)
    await page.now()
    try {
      const message = { type: TEXT_MESSAGE, content: shareCardText(card) }
      if (!(await sendBroadcast({ union_ids, label_ids: [] }, message))) return
    } catch (error) {
      log.error('群发课程分享失败', error)
      return toast('发送失败')
    }
    if (topPage() === next) await switchTab('/pages/message/index')
  }

  return reactive({ filter, list, ticks, send: () => sending.run(send) })
}
