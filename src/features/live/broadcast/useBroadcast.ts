import { computed, nextTick, watch } from 'vue'
import { useBusy } from '@/composables/useBusy'
import { useGlobal } from '@/composables/useGlobal'
import { useLeave } from '@/composables/useLeave'
import { useOnScreen } from '@/composables/useOnScreen'
import { usePageShow } from '@/composables/usePageShow'
import { usePageTimer } from '@/composables/usePageTimer'
import { useScreenOn } from '@/composables/useScreenOn'
import { useLinkIds } from '@/features/app/links/useLinkIds'
import { canShareLive, useLiveShare } from '@/features/live/share/useLiveShare'
import type { PosterHost } from '@/features/sharing/share/poster/stage'
import { confirm, toast } from '@/platform/feedback'
import { measureFrame } from '@/platform/page'
import { holdUser } from '@/platform/leadAway'
import { useBackKey } from '@/platform/wayHome'
import { oneAtATime, sleep } from '@/utils/async'
import { createAudience } from './audience'
import { navigateBackFromPusher, redirectPusherToLiveHybridWatch } from './exits'
import { followRoomNotices } from './roomNotices'
import type { OpenSheet } from './stageHeight'
import { isLeftRunning } from './streamNotices'
import { isRunning, useBroadcastRoom } from './useBroadcastRoom'
import { useMoreSheet } from './useMoreSheet'
import { useRoomChat } from './useRoomChat'
import { useStream } from './useStream'

/** The id of the element over which the camera's picture is laid. */
export const CAMERA_SLOT = 'cameraSlot'

const SECOND_FIT_MS = 60
const OPENING_CHECKS = 10
const OPENING_CHECK_PAUSE_MS = 2000
const STOP_QUESTION = {
  title: '提示',
  content: '当前正在直播中，是否停播并退出？',
  confirmText: '停播并退出',
  cancelText: '继续直播',
}

/** Everything that the broadcasting page does, from the link that opened it until it closes. */
export function useBroadcast(bindId: string, poster: PosterHost) {
  const owner = useGlobal()
  const page = useLeave()
  const timers = usePageTimer()
  const untilOnScreen = useOnScreen()
  const leaving = useBusy()
  const link = useLinkIds({ live_id: bindId })
  let question: Promise<boolean> | undefined
  /** A notification or a link has asked last, and opens its own page in place of the previous one. */
  let isLedAway = false

  const { room, load, refresh } = useBroadcastRoom(bindId)
  const stream = useStream(room, { refreshRoom: refresh, measure: () => measureFrame(`#${CAMERA_SLOT}`, owner) })
  const isPushing = () => stream.phase === 'pushing'
  // Any viewer can send the notice of an opening, as often as they like, so the record decides. It may follow late.
  const leaveForViewer = oneAtATime(async () => {
    for (let left = OPENING_CHECKS; left > 0; left--) {
      const hasBegun = await isRunning(bindId)
      if (isPushing()) return
      if (hasBegun) return untilOnScreen().then(() => page.now(() => redirectPusherToLiveHybridWatch(bindId)))
      await sleep(OPENING_CHECK_PAUSE_MS)
    }
  }, OPENING_CHECK_PAUSE_MS)
  const onRow = followRoomNotices(room, { isPushing, leaveForViewer, reload })
  const chat = useRoomChat(room, { isPushing, onRow, onRejoined: refresh })
  const audience = createAudience(room)
  const more = useMoreSheet(room, stream, audience)
  const { chooseAndShare } = useLiveShare(poster)

  const openSheet = computed((): OpenSheet | undefined => (more.visible ? 'more' : audience.list.kind && 'users'))

  async function reload(): Promise<void> {
    if (await load()) await chat.join()
  }

  function share() {
    const campPeriod = link.live_campPeriod
    if (!canShareLive(bindId)) return
    void chooseAndShare({ bindLiveId: bindId, title: room.title, coverUrl: room.avatar, campPeriod, channel: 'wechat' })
  }

  async function askToStop() {
    if (!(await confirm(STOP_QUESTION))) return false
    // Leave the channel first, or the notice that the live has ended would open its modal over the next page.
    chat.leave()
    await stream.stop()
    return true
  }

  /** Resolves with whether the live has ended. While the question is open, all who ask share it. */
  const askOnce = () => (question ??= askToStop().finally(() => (question = undefined)))

  function leadAway() {
    isLedAway = true
    return askOnce()
  }

  async function leave() {
    isLedAway = false
    const mayLeave = !(isPushing() || isLeftRunning(room)) || (await askOnce())
    if (mayLeave && !isLedAway) await page.now(navigateBackFromPusher)
  }

  function closeSheets() {
    audience.list.closeUserListPanel()
    more.visible = false
  }

  function openMore() {
    closeSheets()
    more.visible = true
  }

  async function fitCamera() {
    await nextTick()
    timers.after(SECOND_FIT_MS, stream.fitToStage)
    await stream.fitToStage()
  }

  useScreenOn(isPushing)
  watch(isPushing, (onAir, _, onEnd) => onAir && onEnd(holdUser(leadAway)), { flush: 'sync' })
  watch([openSheet, isPushing, () => stream.isLost], fitCamera)
  watch(() => room.ended, closeSheets)

  useBackKey(closeSheets, () => openSheet.value !== undefined)

  if (bindId) {
    void load()
    // Whichever request names the room first.
    watch(() => room.channelId, chat.join)
    usePageShow(() => Promise.all([refresh(), chat.join(), fitCamera()]))
  } else {
    toast('缺少直播信息')
  }

  return { room, stream, chat, audience, more, openSheet, share, openMore, leave: () => leaving.run(leave) }
}
