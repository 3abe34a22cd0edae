/*
 * Feeds the room's message batches to the caller's row handler and into a capped list of lines,
 * and sends the anchor's draft. The channel hands each batch to one function, which does both.
 * Joining reads the room's ids and role at the moment of the call, so it has to be called again
 * once they are known.
 */
import { reactive, ref, shallowRef, watch } from 'vue'
import type { LiveChatBatch, LiveChatRow } from '@/api/types/liveChat'
import { apiRequest } from '@/common/request'
import { useBusy } from '@/composables/useBusy'
import type { ChatLine } from '@/features/live/room/components/RoomChat.vue'
import { useRoomChannel } from '@/features/live/room/useRoomChannel'
import { SYSTEM_NICK } from '@/features/live/rows/message'
import { toast } from '@/platform/feedback'
import { useWukongImStore } from '@/store/wukongIm'
import { asRecord, firstText, isRecord, isTrue } from '@/utils/loose'
import type { BroadcastRoom } from './useBroadcastRoom'

const MOST_LINES = 250
const KICKED = { nick: SYSTEM_NICK, text: '收不到观众留言，发言即可恢复' }

interface ChatParts {
  isPushing(): boolean
  onRow(row: LiveChatRow, isHistory: boolean): void
  onRejoined(): void
}

/** The room's chat as the anchor reads and writes it. */
export function useRoomChat(room: BroadcastRoom, { isPushing, onRow, onRejoined }: ChatParts) {
  const lines = shallowRef<ChatLine[]>([])
  const draft = ref('')
  const sending = useBusy()
  const channel = useRoomChannel(take, { presence: false, offlineText: 'IM未连接，聊天不可用', onRejoined })
  // Never reset, so a line's id stays unique even after a batch has replaced the list.
  let lineCount = 0

  const toLine = ({ nick = '观众', text = '', mine = false }: Omit<LiveChatRow, 'id'>) => ({
    id: `om-${lineCount++}`,
    user: nick,
    text,
    mine,
  })

  function take({ replace, messages }: LiveChatBatch) {
    // Rows that skipChatListRow keeps off the list still reach the handler, which may have to act
    // on them.
    messages.forEach((row) => onRow(row, replace))
    const added = messages.filter((row) => !row.skipChatListRow).map(toLine)
    // An empty replacing batch still clears the list, while an empty addition leaves it untouched.
    // With 245 lines and 10 added, the oldest 5 drop out.
    if (replace || added.length) lines.value = [...(replace ? [] : lines.value), ...added].slice(-MOST_LINES)
  }

  const join = () =>
    channel.joinLiveRoomChannel({ liveId: room.liveId, channelId: room.channelId, managerView: room.isManager })

  async function isBlocked(text: string) {
    if (!room.liveId) return false
    const answer = await apiRequest('wukongMessageCheckBanned', { live_id: room.liveId, text, noMessage: true })
    // The flag is read from data when that is a record, otherwise from the answer itself.
    return isTrue(asRecord(isRecord(answer.data) ? answer.data : answer).is_block)
  }

  /** The line shows once it comes back from the room. */
  async function sendDraft() {
    const text = draft.value.trim()
    if (!isPushing()) return toast('请先开播后再发言')
    if (!text) return
    if (!room.channelId) return toast('群频道未就绪')

    try {
      // The check finishes before sending starts; if it rejects, nothing is sent and the draft
      // stays.
      await channel.sendText(text, await isBlocked(text))
      // Text typed during the request differs from what was sent, and is kept.
      if (draft.value.trim() === text) draft.value = ''
    } catch (error) {
      toast(firstText(asRecord(error).message, '发送失败'))
    }
  }

  // The other phone keeps the connection until the anchor writes here. The next join replaces this line with the history.
  watch(
    () => useWukongImStore().connectStatus,
    (status) => status === 'kicked' && (lines.value = [...lines.value, toLine(KICKED)]),
    { flush: 'sync' },
  )

  return reactive({ lines, draft, join, leave: channel.leaveLiveRoomChannel, send: () => sending.run(sendDraft) })
}
