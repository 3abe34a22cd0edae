/*
 * Holds the viewer's draft and sends it. Inside the app a text is first checked with the server
 * and then sent through the host, while outside it is echoed straight into the chat as a batch.
 * The draft is cleared once the text has gone out, and stays after a failure so that it can be
 * sent again.
 */
import { computed, reactive, ref } from 'vue'
import { asRecord, isTrue } from '@/utils/loose'
import { toast } from '../../shared/feedback'
import { hasHost, liveAppRequest, liveWukongRequest } from '../bridge'
import { reasonOf } from '../page/answers'
import type { LivePlayerPage } from '../page/createLivePlayerPage'

function pickCheckBannedIsBlock(answer: unknown) {
  const { is_block, data } = asRecord(answer)
  // A flag at the top level wins even when false; the one inside data counts only if the first is
  // null or absent.
  return isTrue(is_block ?? asRecord(data).is_block)
}

/** What the viewer types. A sent text reaches the chat only when it comes back from the room's channel. */
export function createComposer(page: Pick<LivePlayerPage, 'room' | 'events' | 'requireLiveImChannelIdOrToast'>) {
  const { room, events } = page
  const draft = ref('')
  const focused = ref(false)
  const isWriting = computed(() => focused.value && draft.value !== '' && room.isChatOpen && !room.viewerIsTalkBlack)
  // Holds the texts being sent. A second submit of the same text is ignored, while a different one
  // may go out alongside it.
  const underWay = new Set<string>()

  async function isBlocked(text: string) {
    // Without a live id there is nothing to check against, so the text counts as not blocked.
    if (!room.liveId) return false
    const payload = { live_id: room.liveId, text, noMessage: true }
    return pickCheckBannedIsBlock(await liveAppRequest('wukongMessageCheckBanned', payload))
  }

  async function send(text: string) {
    underWay.add(text)
    try {
      // A blocked text goes out all the same, and only its sender gets to see it.
      await liveWukongRequest('sendText', { text, is_block: await isBlocked(text) })
      // The viewer may have typed something else during the request, and that newer draft must
      // survive.
      if (draft.value.trim() === text) draft.value = ''
    } catch (error) {
      toast(reasonOf(error, '发送失败'))
    } finally {
      // Runs after a failure too; otherwise the same text could not be sent again.
      underWay.delete(text)
    }
  }

  function echoLocally(text: string) {
    events.emit('chatBatch', [{ id: '', text, mine: true }], false)
    draft.value = ''
  }

  async function submitChatInput() {
    const text = draft.value.trim()
    if (room.viewerIsTalkBlack || !text || underWay.has(text)) return
    if (!hasHost()) echoLocally(text)
    else if (page.requireLiveImChannelIdOrToast()) await send(text)
  }

  return reactive({ draft, focused, isWriting, submitChatInput })
}
