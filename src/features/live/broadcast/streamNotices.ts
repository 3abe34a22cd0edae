import { deliver, isSignedInAs } from '@/common/deliver'
import { LIVE_PUSHER_PATH } from '@/features/live/room/paths'
import { alert, confirm } from '@/platform/feedback'
import { toPath } from '@/platform/navigation'
import { storage } from '@/platform/storage'
import { useUserStore } from '@/store/user'
import { sleep } from '@/utils/async'
import { liveStatusOf } from '@/utils/liveRoom'
import { log } from './log'
import { channelIdOf } from './record'
import { fetchQuietly, isRunning, type BroadcastRoom } from './useBroadcastRoom'

// The server opens and closes the live on these two notices. They go on after the page has closed, and never reject.

const OPENING_FAILED = '开播通知未送达，观众可能看不到直播，请联系管理员'
const SIGN_IN_TO_STOP = '直播还没有结束，请重新登录'
const STOP_FAILED = '停播通知未送达，直播可能仍在进行，请联系管理员'
const CUT_OFF_QUESTION = {
  title: '提示',
  content: '上次直播意外中断，尚未停播，是否停播？',
  confirmText: '停播',
  cancelText: '继续直播',
}

const SIGN_IN_CHECK_MS = 1000

type Live = Pick<BroadcastRoom, 'bindId' | 'liveId' | 'channelId' | 'ended'>

interface Notice {
  revoke(): void
  settled: Promise<void>
}

/** The last notice about each live. */
const notices = new Map<string, Notice>()

/** A newer notice revokes the one before, and waits for the end of a request that may still reach the server. */
function notify(room: Live, send: (isWanted: () => boolean) => Promise<void>) {
  const before = notices.get(room.liveId)
  before?.revoke()
  let revoked = false
  const settled = Promise.resolve(before?.settled).then(() => send(() => !revoked && !room.ended))
  notices.set(room.liveId, { revoke: () => (revoked = true), settled })
  return settled
}

async function findChannel(room: Live) {
  room.channelId ||= channelIdOf((await fetchQuietly(room.bindId)) ?? {})
  return room.channelId
}

/** The system may end the app at any time, and then only storage knows of a live that the server must still end. */
function remember({ bindId, liveId, channelId }: Live, isStopping: boolean) {
  const { id, union_id, phone_user_id } = useUserStore().userInfo ?? {}
  storage.set('live_on_air', { bindId, liveId, channelId, isStopping, anchor: { id, union_id, phone_user_id } })
}

export function forgetLive({ liveId }: Pick<Live, 'liveId'>) {
  if (storage.get('live_on_air')?.liveId === liveId) storage.remove('live_on_air')
}

/** Nobody has stopped this live, even if it has no picture since the system closed the app. */
export function isLeftRunning({ liveId }: Pick<Live, 'liveId'>) {
  const live = storage.get('live_on_air')
  return live?.liveId === liveId && !live.isStopping
}

// The server may refuse a notice whose first answer got lost, so its record says whether there is something to tell.

export function notifyOpenLiveObs(room: Live) {
  remember(room, false)
  return notify(room, async (isWanted) => {
    const room_id = await findChannel(room)
    if (!room_id) log.warn('openLiveObs skipped: missing room_id')
    else if (await deliver('openLiveObs', { id: room.liveId, room_id }, { isWanted })) return
    if (!isWanted()) return
    const record = await fetchQuietly(room.bindId)
    if (liveStatusOf(record?.status) !== 'live') void alert({ content: OPENING_FAILED })
  })
}

export function notifyStopLiveObs(room: Live) {
  remember(room, true)
  return notify(room, async (isWanted) => {
    const room_id = (await findChannel(room)) || undefined
    if (!room_id) log.warn('stopLiveObs without room_id')
    const terms = { isWanted, signInText: SIGN_IN_TO_STOP }
    const hasArrived = await deliver('stopLiveObs', { id: room.liveId, room_id }, terms)
    const runs = !hasArrived && isWanted() && (await isRunning(room.bindId))
    if (!isWanted()) return
    if (runs) void alert({ content: STOP_FAILED })
    else forgetLive(room)
  })
}

/** For the start of the app: ends the live that its last run has left running, once its anchor is signed in. */
export async function endLeftLive(): Promise<void> {
  const live = storage.get('live_on_air')
  if (!live) return
  const isAnchorSignedIn = () => isSignedInAs(live.anchor)
  while (!isAnchorSignedIn()) await sleep(SIGN_IN_CHECK_MS)
  const runs = await isRunning(live.bindId)
  // The session had expired, and nobody can end the live without one.
  if (!isAnchorSignedIn()) return endLeftLive()
  if (!runs) return forgetLive(live)
  if (live.isStopping || (await confirm(CUT_OFF_QUESTION))) await notifyStopLiveObs({ ...live, ended: false })
  else await toPath(LIVE_PUSHER_PATH, { live_id: live.bindId })
}
