/*
 * Leads a share from the first tap to the chosen menu item. `start` fixes the subject,
 * `chooseChannel` the channel, and `runShareAction` joins both with the poster stage and hands
 * them to the item. For a lesson, the server must first allow the sending, and the time dialog may
 * then add its terms. A `ShareFailure` thrown on the way ends up in `report`, which shows it to
 * the user.
 */
import { computed, reactive, ref, shallowRef } from 'vue'
import type { PeriodLesson } from '@/api/types/course'
import { apiRequest } from '@/common/request'
import { useBusy } from '@/composables/useBusy'
import { generate } from '@/features/sharing/share/generate'
import type { PosterStage } from '@/features/sharing/share/poster/stage'
import type { ShareChannel } from '@/features/sharing/share/systemShare'
import { alert, toast } from '@/platform/feedback'
import { toPath } from '@/platform/navigation'
import { storage } from '@/platform/storage'
import { fail, ShareFailure, type Share, type ShareSubject } from './share'
import { shareMenu, type ShareFlags, type ShareItem } from './shareMenus'
import { useWindowDialog } from './useWindowDialog'

interface ShareHost {
  flags(): ShareFlags
  stage(): PosterStage | undefined
  /** Loads the class times that the page shows. */
  reloadTimes(): Promise<unknown>
}

async function checkSend({ period }: ShareSubject, lesson: PeriodLesson, item: ShareItem) {
  if (!lesson.id) return
  const check = { check_red_pack: Boolean(item.checksRedPacket), live_id: lesson.id, period_id: period.id }
  const { data } = await generate(() => apiRequest('sendClassAuth', check), '')
  // An answer without data counts as a refusal too.
  if (!data?.allow) fail('微信商户号余额不足！', { asModal: true })
}

function report(error: unknown) {
  // Only a `ShareFailure` carries a text meant for the user. Anything else is passed on to the
  // caller.
  if (!(error instanceof ShareFailure)) throw error
  if (error.asModal) void alert({ content: error.message })
  else toast(error.message)
}

/** A share from its first tap on: the channel, then the menu, then for a lesson the send check and the dialog. */
export function useCourseShares({ flags, stage, reloadTimes }: ShareHost) {
  const subject = shallowRef<ShareSubject>()
  const choosingChannel = ref(false)
  const choosingItem = ref(false)
  const dialog = useWindowDialog(reloadTimes)
  const sharing = useBusy()
  let channel: ShareChannel = 'wechat'

  function start(shared: ShareSubject) {
    const { lesson, period } = shared
    if (!lesson && !period.enroll_mode) return toast('暂无招生活动')
    // The trainee picker is a page of its own and reads the lesson from this key, not from its
    // query.
    if (lesson) storage.set('shareSheetItem', lesson)
    subject.value = shared
    choosingChannel.value = true
  }

  function chooseChannel(chosen: ShareChannel) {
    channel = chosen
    choosingItem.value = true
  }

  function chooseTrainees() {
    const shared = subject.value
    // With the subject gone, a later `runShareAction` finds nothing to share and does nothing.
    subject.value = undefined
    if (!shared) return
    const { columnId: column_id, pharmacyId: pharmacy_id, lesson, period } = shared
    const query = { column_id, pharmacy_id, name: lesson?.name, period_id: period.id }
    void toPath('/pages/live/files/column/columnTrainees', query)
  }

  async function carryOut(item: ShareItem, share: Share) {
    const { lesson } = share
    if (lesson) await checkSend(share, lesson, item)
    // An empty object means that no terms were needed, so the share goes on. Undefined means that
    // the dialog was cancelled, and the item is then not run.
    const terms = lesson && item.dialog ? await dialog.openShareTimeDialog(share, lesson, item.dialog) : {}
    if (terms) await item.run({ ...share, ...terms })
  }

  async function runShareAction(item: ShareItem) {
    choosingItem.value = false
    if (sharing.active && item.busyText) toast(item.busyText, { mask: true })
    // Both are read before any waiting, so a new `start` during the send check or the dialog does
    // not change this share.
    const [shared, poster] = [subject.value, stage()]
    if (shared && poster) await sharing.run(() => carryOut(item, { ...shared, channel, stage: poster }).catch(report))
  }

  const isLesson = computed(() => Boolean(subject.value?.lesson))
  // Until `start` has set a subject, this is the enrolment menu.
  const menu = computed(() => shareMenu(isLesson.value ? 'live' : 'enroll', flags()))

  return reactive({
    choosingChannel,
    choosingItem,
    isLesson,
    menu,
    dialog,
    start,
    chooseChannel,
    chooseTrainees,
    runShareAction,
  })
}
