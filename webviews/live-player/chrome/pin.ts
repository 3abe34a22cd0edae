/*
 * Keeps the comment pinned in the room, and lets a manager pin or unpin one. A chat signal shows
 * its own text at once and then has the server's version fetched; `latest` drops answers that a
 * newer fetch or an unpin has overtaken. Pinning and unpinning both go through a question to the
 * manager before a request is sent.
 */
import { reactive, shallowRef } from 'vue'
import type { LivePinnedComment } from '@/api/types/liveAudience'
import type { LiveChatRow } from '@/api/types/liveChat'
import { createLatest } from '@/utils/async'
import { ignoreApiError } from '@/utils/failure'
import { asRecord, firstText, unwrapRecord } from '@/utils/loose'
import { showModal, toast } from '../../shared/feedback'
import { liveAppRequest } from '../bridge'
import { reasonOf } from '../page/answers'
import type { LivePlayerPage } from '../page/createLivePlayerPage'
import { previewComment } from './format'

const UNNAMED = '观众'
const SYSTEM_NICK = '系统消息'
/** A manager's own words are pinned in the room's name. */
const ROOM_NICK = '直播间'

export type Pin = ReturnType<typeof createPin>

function readComment(value: unknown): LivePinnedComment | undefined {
  const record = asRecord(value)
  const nickname = firstText(record.nickname, record.nick)
  const content = firstText(record.content, record.text)
  // Either part is enough for a comment; only when both are empty is there none.
  return nickname || content ? { nickname: nickname || UNNAMED, content } : undefined
}

export function createPin(page: Pick<LivePlayerPage, 'room' | 'checkIsLiveManager' | 'requireLiveIdOrToast'>) {
  const { room } = page
  const pinnedComment = shallowRef<LivePinnedComment>()
  const latest = createLatest()

  async function fetchPinComment() {
    if (!room.liveId) return
    // Taken before the request, so that a later `begin` or a `cancel` makes this answer stale.
    const isLatest = latest.begin()
    const answer = await liveAppRequest('getLivePinComment', { id: room.liveId, noMessage: true }).catch(ignoreApiError)
    // A failed request leaves the shown comment alone, while an answer with neither name nor text
    // clears it.
    if (answer && isLatest()) pinnedComment.value = readComment(unwrapRecord<object>(answer.data ?? answer))
  }

  function clear() {
    // An answer that is still under way would bring the comment back.
    latest.cancel()
    pinnedComment.value = undefined
  }

  function handleImRow({ livePinCommentPin: signal, livePinCommentUnpin }: LiveChatRow) {
    // Handled first, so a row that carries both signals ends with the new comment pinned.
    if (livePinCommentUnpin) clear()
    if (!signal) return
    // A signal without readable text keeps the present comment until the fetch has its answer.
    pinnedComment.value = readComment(signal.payload ?? signal) ?? pinnedComment.value
    void fetchPinComment()
  }

  // System lines are known by their flag or by their nickname, since a row may carry only the
  // latter.
  const canPin = (row: LiveChatRow) => page.checkIsLiveManager() && !row.system && row.nick !== SYSTEM_NICK

  async function confirm(question: string, { nickname, content }: LivePinnedComment) {
    const confirmed = await showModal({ content: `${question} ${nickname} 的评论：${previewComment(content)}` })
    // The live id is checked after the answer, because the room may have changed while the
    // question stood open.
    return confirmed && page.requireLiveIdOrToast()
  }

  async function pinRow(row: LiveChatRow) {
    // Built before the question, so what is posted is what the manager was shown, apart from the
    // shortening of the preview.
    const comment = { nickname: row.mine ? ROOM_NICK : row.nick || UNNAMED, content: firstText(row.text) }
    // The right to pin is checked first, so no question appears for a row that cannot be pinned.
    if (!canPin(row) || !(await confirm('是否置顶', comment))) return
    try {
      await liveAppRequest('postLivePinComment', { id: room.liveId, ...comment })
      toast('置顶成功')
      // Not awaited: the pin has succeeded, whatever becomes of the fetch.
      void fetchPinComment()
    } catch (error) {
      toast(reasonOf(error, '置顶失败'))
    }
  }

  async function unpin() {
    const comment = pinnedComment.value
    if (!comment || !page.checkIsLiveManager() || !(await confirm('是否取消置顶', comment))) return
    try {
      await liveAppRequest('deleteLivePinComment', { id: room.liveId })
      // Cleared only after the server has agreed; a refusal leaves the comment in place.
      clear()
      toast('已取消置顶')
    } catch (error) {
      toast(reasonOf(error, '取消置顶失败'))
    }
  }

  return reactive({ pinnedComment, fetchPinComment, handleImRow, canPin, pinRow, unpin })
}
