import { watch } from 'vue'
import type { LiveChatBatch } from '@/api/types/liveChat'
import { toast } from '@/platform/feedback'
import { useWukongImStore } from '@/store/wukongIm'
import { createLatest, ignore, pollUntil } from '@/utils/async'
import { ChannelType } from '@/utils/imMessage'
import { asRecord, firstText } from '@/utils/loose'
import { log } from './log'
import { createChatFeed } from '@/features/live/rows/chatFeed'
import { currentReader } from '@/features/live/rows/reader'

const CONNECTION_WAIT = { tries: 40, everyMs: 500 }

export interface ChannelRoom {
  /** The entity live id. */
  liveId: string
  channelId: string
}

interface ChannelOptions {
  /** Tell the server of entering and leaving. */
  presence?: boolean
  /** Every join asks for the history again, also in a room that is joined already. */
  rejoins?: boolean
  offlineText?: string
}

/** A room's IM group: entering and leaving it, and its messages as batches of rows, the history first. */
export function createRoomChannel(deliver: (batch: LiveChatBatch) => void, options: ChannelOptions = {}) {
  const { presence = true, rejoins = false, offlineText = 'IM未连接' } = options
  const im = useWukongImStore()
  const latest = createLatest()
  /** The room whose channel was last joined, until it is left. */
  let joined: ChannelRoom | undefined
  /** The last room joined. Unlike `joined`, it stays set after leaving. */
  let visited: ChannelRoom | undefined
  let entered = false
  let stopListWatch: (() => void) | undefined
  let stopConnectionWatch: (() => void) | undefined
  let joining: Promise<void> | undefined
  /** Joins the room that the user is in once more. */
  let rejoin: (() => Promise<void>) | undefined

  const isCurrent = ({ channelId }: ChannelRoom) =>
    im.currentChannel?.channelID === channelId && im.currentChannel.channelType === ChannelType.group

  const signalPresence = ({ liveId }: ChannelRoom, entering: boolean) =>
    presence && void im.sendLivePresenceSignal({ live_id: liveId, entering })

  async function enter(room: ChannelRoom, isWanted: () => boolean) {
    await pollUntil(() => im.wukongImConnected || !isWanted(), CONNECTION_WAIT)
    if (!isWanted()) return
    if (!im.wukongImConnected) throw new Error(offlineText)

    joined = visited = room
    await im.joinChannel({ channelID: room.channelId, channelType: ChannelType.group, syncHistory: true })
    if (!isWanted()) return
    entered = true
    signalPresence(room, true)
  }

  function watchList(room: ChannelRoom, managerView: boolean) {
    const feed = createChatFeed()
    const reader = currentReader(managerView)
    const flushLiveImToPage = () => isCurrent(room) && feed(im.messageList, reader).forEach(deliver)
    // A sync watcher, because the list keeps only its newest messages and a burst could push some out unseen.
    stopListWatch = watch(() => im.messageList, flushLiveImToPage, { immediate: true, flush: 'sync' })
  }

  /**
   * What is said while the connection is down is only in the history. A sign-in, which may come after the room has
   * opened, also makes a new connection, and that knows no channel.
   */
  function rejoinAfterReconnect(room: ChannelRoom, managerView: boolean) {
    stopConnectionWatch?.()
    stopConnectionWatch = watch(
      () => im.wukongImConnected,
      (isConnected) => {
        entered = false
        // A first join that still waits for the connection goes on by itself.
        if (isConnected && (joined || !joining)) void joinLiveRoomChannel(room, managerView)
      },
    )
  }

  /** Rejects unless a newer join, or leaving, has overtaken it. */
  async function enterAndFollow(room: ChannelRoom, managerView: boolean) {
    const isLatest = latest.begin()
    stopListWatch?.()
    rejoinAfterReconnect(room, managerView)
    try {
      if (rejoins || !entered || !isCurrent(room)) await enter(room, isLatest)
    } catch (error) {
      log.warn('joinLiveRoomChannel', error)
      if (isLatest()) throw error
    }
    if (isLatest()) watchList(room, managerView)
  }

  function join(room: ChannelRoom, managerView: boolean) {
    const running = enterAndFollow(room, managerView).finally(() => {
      if (joining === running) joining = undefined
    })
    rejoin = () => join(room, managerView)
    return (joining = running)
  }

  /** Joining the current room again only delivers its history again, unless `rejoins` is set. */
  async function joinLiveRoomChannel(room: ChannelRoom, managerView: boolean) {
    if (!room.channelId) return
    await join(room, managerView).catch((error: unknown) =>
      toast(firstText(asRecord(error).message, '进入直播间群失败')),
    )
  }

  /** A text from outside the group reaches nobody, not even its sender. So a join that was refused is tried again first. */
  async function sendText(channelID: string, text: string, is_block: boolean) {
    if (im.wukongImConnected && !entered) await (joining ?? rejoin?.())
    await im.sendText({ channelID, channelType: ChannelType.group, text, is_block })
  }

  /** With `forGood`, the server is told of the leaving even if it was already told when the page was hidden. */
  function leaveLiveRoomChannel({ forGood = false } = {}) {
    latest.cancel()
    stopListWatch?.()
    stopConnectionWatch?.()
    if (visited && (joined || forGood)) signalPresence(visited, false)
    // The next page may have made its own channel the current one already.
    if (joined && isCurrent(joined)) im.leaveChannel().catch(ignore)
    joined = rejoin = undefined
    entered = false
  }

  return { joinLiveRoomChannel, leaveLiveRoomChannel, sendText }
}
