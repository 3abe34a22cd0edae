import { onScopeDispose, watch } from 'vue'
import type { LiveChatBatch } from '@/api/types/liveChat'
import { restoreImSession } from '@/common/imSession'
import { useLeave } from '@/composables/useLeave'
import { usePageTimer } from '@/composables/usePageTimer'
import { createChatFeed } from '@/features/live/rows/chatFeed'
import { currentReader } from '@/features/live/rows/reader'
import { toast } from '@/platform/feedback'
import { useWukongImStore } from '@/store/wukongIm'
import { ignore, sleep } from '@/utils/async'
import { ChannelType } from '@/utils/imMessage'
import { asRecord, firstText } from '@/utils/loose'
import { log } from './log'

const CONNECTION_WAIT_MS = 20_000
const RECONNECTION_WAIT_MS = 5000
const FIRST_PAUSE_MS = 4000
const LONGEST_PAUSE_MS = 60_000

export interface ChannelRoom {
  /** The entity live id. */
  liveId: string
  channelId: string
  /** The user is one of the room's managers. */
  managerView: boolean
}

interface ChannelOptions {
  /** Tell the server of entering and leaving. */
  presence?: boolean
  offlineText?: string
  /** Follows every join but the first. The history is short: what else has changed meanwhile, only the server knows. */
  onRejoined?(): void
}

/** A room's IM group: being in it whatever the connection does, and its messages as batches of rows, the history first. */
export function useRoomChannel(
  deliver: (batch: LiveChatBatch) => void,
  { presence = true, offlineText = 'IM未连接', onRejoined = ignore }: ChannelOptions = {},
) {
  const im = useWukongImStore()
  const page = useLeave()
  const timers = usePageTimer()
  /** Only the first entry is `joining`. After it the user is `in`, or `lost` until another join succeeds. */
  let state: 'out' | 'joining' | 'in' | 'lost' = 'out'
  /** The last room, also after leaving it. */
  let room: ChannelRoom | undefined
  let joinUnderWay: Promise<unknown> | undefined
  /** What the message list holds beyond the last reading. None until a join in this visit has ended, well or badly. */
  let readList: (() => LiveChatBatch[]) | undefined
  let pauseMs = FIRST_PAUSE_MS

  const isCurrent = () =>
    im.currentChannel?.channelID === room?.channelId && im.currentChannel?.channelType === ChannelType.group

  const signalPresence = (entering: boolean) =>
    presence && void im.sendLivePresenceSignal({ live_id: room?.liveId, entering })

  /** While `lost`, what still arrives follows the old lines. A join under way brings it with the history. */
  function flushLiveImToPage() {
    if (state !== 'out' && !joinUnderWay && isCurrent()) readList?.().forEach(deliver)
  }

  function abandonJoin() {
    joinUnderWay = undefined
    timers.clear()
  }

  function createReading({ managerView }: ChannelRoom) {
    const [feed, reader] = [createChatFeed(), currentReader(managerView)]
    return () => feed(im.messageList, reader)
  }

  function onJoined(joined: ChannelRoom) {
    const isReturn = state === 'lost'
    abandonJoin()
    state = 'in'
    pauseMs = FIRST_PAUSE_MS
    readList = createReading(joined)
    flushLiveImToPage()
    signalPresence(true)
    if (isReturn) onRejoined()
  }

  function onRefused(wanted: ChannelRoom, error: unknown) {
    log.warn('joinLiveRoomChannel', error)
    if (state === 'joining') toast(firstText(asRecord(error).message, '进入直播间群失败'))
    joinLater()
    pauseMs = Math.min(pauseMs * 2, LONGEST_PAUSE_MS)
    if (readList) return
    // If only the history has failed, new messages come all the same. What is in the list by now may be old.
    readList = createReading(wanted)
    readList()
  }

  function join(wanted: ChannelRoom): Promise<void> {
    abandonJoin()
    const mine = im.joinChannel({ channelID: wanted.channelId, channelType: ChannelType.group, syncHistory: true })
    joinUnderWay = mine
    return mine.then(
      () => void (joinUnderWay === mine && onJoined(wanted)),
      (error: unknown) => {
        if (joinUnderWay === mine) onRefused(wanted, error)
        throw error
      },
    )
  }

  /** Pauses at random, or a restart of the IM server would bring all viewers back in the same second. */
  function joinLater() {
    abandonJoin()
    state = 'lost'
    timers.after(Math.random() * pauseMs, () => {
      // A page on top may follow its own channel. This one joins again when it shows.
      if (room && im.wukongImConnected && page.isOnTop()) join(room).catch(ignore)
    })
  }

  function onConnection(isConnected: boolean) {
    if (state === 'in') state = 'lost'
    if (!isConnected || !room || state === 'out') return
    if (state === 'joining') join(room).catch(ignore)
    else joinLater()
  }

  function joinLiveRoomChannel(next: ChannelRoom) {
    if (!next.channelId) return
    abandonJoin()
    state = next.channelId === room?.channelId ? 'lost' : 'joining'
    room = next
    if (im.wukongImConnected) join(room).catch(ignore)
    else timers.after(CONNECTION_WAIT_MS, () => toast(offlineText))
  }

  /** A text from outside the group reaches nobody, not even its sender. */
  async function sendText(text: string, is_block: boolean) {
    if (!room) throw new Error('缺少直播间')
    // If the user's second phone has taken the connection over, it does not come back by itself.
    if (!im.wukongImConnected) await Promise.race([restoreImSession(), sleep(RECONNECTION_WAIT_MS)])
    if (im.wukongImConnected && state !== 'in' && state !== 'out') await (joinUnderWay ?? join(room))
    await im.sendText({ channelID: room.channelId, channelType: ChannelType.group, text, is_block })
  }

  function leaveLiveRoomChannel() {
    if (state === 'out') return
    signalPresence(false)
    abandonJoin()
    // The next page may have made its own channel the current one already.
    if (isCurrent()) im.leaveChannel().catch(ignore)
    state = 'out'
    // What is said from now on is history by the time the user is back, and its notices must set off nothing.
    readList = undefined
  }

  // Sync watchers: the list keeps only its newest messages, and a connection can be back before the next render.
  watch(() => im.messageList, flushLiveImToPage, { flush: 'sync' })
  watch(() => im.wukongImConnected, onConnection, { flush: 'sync' })

  onScopeDispose(() => {
    // The server is told once more when the page closes, even if it was told when the page was hidden.
    if (state === 'out') signalPresence(false)
    leaveLiveRoomChannel()
  })

  return { joinLiveRoomChannel, leaveLiveRoomChannel, sendText }
}
