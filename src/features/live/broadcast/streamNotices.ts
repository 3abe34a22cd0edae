import { deliver } from '@/common/deliver'
import { alert } from '@/platform/feedback'
import { liveStatusOf } from '@/utils/liveRoom'
import { log } from './log'
import { channelIdOf } from './record'
import { fetchQuietly, isRunning, type BroadcastRoom } from './useBroadcastRoom'

// The server opens and closes the live on these two notices. They go on after the page has closed, and never reject.

const OPENING_FAILED = '开播通知未送达，观众可能看不到直播，请联系管理员'
const SIGN_IN_TO_STOP = '直播还没有结束，请重新登录'
const STOP_FAILED = '停播通知未送达，直播可能仍在进行，请联系管理员'

interface Notice {
  revoke(): void
  settled: Promise<void>
}

/** The last notice about each live. */
const notices = new Map<string, Notice>()

/** A newer notice revokes the one before, and waits for the end of a request that may still reach the server. */
function notify(room: BroadcastRoom, send: (isWanted: () => boolean) => Promise<void>) {
  const before = notices.get(room.liveId)
  before?.revoke()
  let revoked = false
  const settled = Promise.resolve(before?.settled).then(() => send(() => !revoked && !room.ended))
  notices.set(room.liveId, { revoke: () => (revoked = true), settled })
  return settled
}

async function findChannel(room: BroadcastRoom) {
  room.channelId ||= channelIdOf((await fetchQuietly(room.bindId)) ?? {})
  return room.channelId
}

// The server may refuse a notice whose first answer got lost, so its record says whether there is something to tell.

export const notifyOpenLiveObs = (room: BroadcastRoom) =>
  notify(room, async (isWanted) => {
    const room_id = await findChannel(room)
    if (!room_id) log.warn('openLiveObs skipped: missing room_id')
    else if (await deliver('openLiveObs', { id: room.liveId, room_id }, { isWanted })) return
    if (!isWanted()) return
    const record = await fetchQuietly(room.bindId)
    if (liveStatusOf(record?.status) !== 'live') void alert({ content: OPENING_FAILED })
  })

export const notifyStopLiveObs = (room: BroadcastRoom) =>
  notify(room, async (isWanted) => {
    const room_id = (await findChannel(room)) || undefined
    if (!room_id) log.warn('stopLiveObs without room_id')
    if (await deliver('stopLiveObs', { id: room.liveId, room_id }, { isWanted, signInText: SIGN_IN_TO_STOP })) return
    if (isWanted() && (await isRunning(room.bindId))) void alert({ content: STOP_FAILED })
  })
