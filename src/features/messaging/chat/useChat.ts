/*
 * Assembles one chat page from its parts. They share the same parties and timeline: the history,
 * the live connection and the user's sends all write lines there, and the scroll reads them. Setup
 * order matters, as the live part needs the history, and both need markRead.
 */
import { computed, reactive } from 'vue'
import { useCoursePicker } from '@/features/courses/cards/useCoursePicker'
import { toast } from '@/platform/feedback'
import { previewImages } from '@/platform/imagePreview'
import { setPageTitle } from '@/platform/page'
import { whileHere } from '@/platform/whileHere'
import { unsentLines } from '@/store/unsentLines'
import { ignoreApiError } from '@/utils/failure'
import { actionsFor, confirmAction, type ActionKind, type ChatAction } from './actions'
import { useDraft } from './draft'
import { createParties, type ChatQueryKey } from './parties'
import { useReadMark } from './readMark'
import { createSending, outletToPeer } from './sending'
import { createTimeline } from './timeline'
import { useCalling } from './useCalling'
import { useChatScroll } from './useChatScroll'
import { useHistory } from './useHistory'
import { useLiveLines } from './useLiveLines'
import { useStaff } from './useStaff'

export type Chat = ReturnType<typeof useChat>

/** One chat between a customer and a member of staff. Messages go out by REST; the IM connection only receives. */
export function useChat(query: Partial<Record<ChatQueryKey, string>>) {
  const parties = createParties(query)
  const { self, peer } = parties
  // Set once at opening, so a nickname learned later does not change it. With name 'A' and
  // columnName 'B' it is 'A@B'.
  const title = peer.columnName ? `${peer.name}@${peer.columnName}` : peer.name

  // Pending lines live in a store under the peer's unionId, not in this page, so they are still
  // there when the chat is opened again.
  const timeline = createTimeline(unsentLines(peer.unionId))
  const markRead = useReadMark(peer.unionId)
  const history = useHistory(parties, timeline, markRead)
  const live = useLiveLines(parties, timeline, history, markRead)
  const { sendText, sendCard, sendPicture } = createSending(outletToPeer(parties), timeline)
  const { isStaff, openTraineeRecord } = useStaff(peer.channelId)
  const startCall = useCalling(parties)

  // The Record type makes a new ActionKind without a task here a type error.
  const tasks: Record<ActionKind, () => unknown> = {
    album: () => sendPicture('album'),
    camera: () => sendPicture('camera'),
    class: useCoursePicker(sendCard),
    voice: () => startCall('voice'),
    video: () => startCall('video'),
  }

  async function runAction(action: ChatAction) {
    // The peer's call may open its page while the question stands.
    if (await whileHere(confirmAction(action)).catch(ignoreApiError)) await tasks[action.kind]()
  }

  function previewPicture(url: string) {
    // Lines without a picture give an empty address, which is filtered out, so the user can browse
    // all pictures of the chat from the one tapped.
    previewImages(timeline.lines.value.map(({ imageUrl }) => imageUrl).filter(Boolean), url)
  }

  setPageTitle(title)
  // Live lines start only after the first page has settled. As loadNewest does not reject, they
  // start even when that page failed. Without a channelId neither starts, and the toast is all
  // that happens.
  if (peer.channelId) void history.loadNewest().then(live.start)
  else toast('缺少会话ID')

  // The reactive wrapper unwraps refs such as actions, so the page reads them without .value.
  return reactive({
    title,
    self,
    peer,
    history,
    scroll: useChatScroll(timeline.lines, history),
    isRead: timeline.isRead,
    isStaff,
    actions: computed(() => actionsFor(isStaff.value)),
    runAction,
    draft: useDraft(peer.unionId),
    sendText,
    previewPicture,
    openTraineeRecord,
  })
}
