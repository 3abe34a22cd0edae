/*
 * Starts a voice or video call to the peer and brings in an answer that arrived before the call
 * page could hear it. The returned function checks the ids, asks for a room, sends the invite as a
 * direct message and only then navigates, so a failure at an earlier step leaves the user on the
 * chat. The invite leaves behind a snapshot of the message list, and the next change of the call
 * phase compares the current list with it to find what came since.
 */
import { watch } from 'vue'
import type { CallRoom } from '@/api/types/call'
import type { ImMessage } from '@/api/types/im'
import { apiRequest } from '@/common/request'
import { hideLoading, showLoading, toast } from '@/platform/feedback'
import { toPath } from '@/platform/navigation'
import { storage } from '@/platform/storage'
import { CALL_PATH, useVoiceCallStore } from '@/store/voiceCall'
import { useWukongImStore } from '@/store/wukongIm'
import { buildCallInvite, isCallEndText, type CallType } from '@/utils/callSignal'
import { MessageType, readContent } from '@/utils/imMessage'
import { asRecord, firstText } from '@/utils/loose'
import { log } from './log'
import type { Parties } from './parties'
import { sendDirect } from './sendDirect'

/** Returns the function that calls the peer: it asks for a room, sends the invite and opens the call page. */
export function useCalling(parties: Parties) {
  const { self, peer, ownUid } = parties
  const im = useWukongImStore()
  const call = useVoiceCallStore()
  let beforeInvite: ImMessage[] | undefined

  // A busy peer answers at once, often before the call page is there to hear it.
  function replayEarlyAnswer() {
    // Without a snapshot nothing passes the filter, so a phase change that follows no invite
    // replays nothing.
    const since = im.messageList.filter((message) => beforeInvite && !beforeInvite.includes(message))
    // Cleared at the first phase change, so that a later one does not handle the same end signal
    // twice.
    beforeInvite = undefined
    since.filter((message) => isCallEndText(readContent(message).text)).forEach(im.handleVoiceCallSignal)
  }
  watch(() => call.phase, replayEarlyAnswer)

  // Returns the text to show, or undefined when the call may start. The first missing id decides
  // the wording.
  function obstacleTo(callType: CallType, userId: string) {
    if (!peer.channelId || !ownUid()) return callType === 'video' ? '暂无法发起视频' : '暂无法发起语音'
    if (!peer.unionId) return '缺少对方账号信息'
    return userId ? undefined : '缺少当前用户ID'
  }

  async function invite(room: CallRoom, callType: CallType) {
    const user = storage.get('userinfo')
    const nickName = firstText(self.nickname, user?.nickname, user?.nick_name)
    const content = buildCallInvite({ ...room, nickName, avatar: self.avatar, callType })
    // Taken before sending, so an answer that arrives during the send counts as new. This is the
    // array itself and no copy: it works only while the store replaces messageList rather than
    // pushing into it.
    const known = im.messageList
    await sendDirect(parties, { type: MessageType.callSignal, content })
    // Set only after the send, so a phase change during it cannot use the snapshot up.
    beforeInvite = known
  }

  const callerQuery = (room: CallRoom, callType: CallType) => ({
    role: 'caller',
    channelId: peer.channelId,
    peerName: peer.nickname || peer.name,
    selfUid: ownUid(),
    unionId: peer.unionId,
    channel_name: room.channel_name,
    channelUid: room.customer_service_uid ?? '',
    peerAvatar: peer.avatar || undefined,
    callMode: callType === 'video' ? callType : undefined,
  })

  function giveUp(reason: string) {
    hideLoading()
    toast(reason)
  }

  return async function startCall(callType: CallType) {
    const user_id = firstText(storage.get('userinfo')?.phone_user_id)
    const obstacle = obstacleTo(callType, user_id)
    if (obstacle) return toast(obstacle)

    showLoading('发起中…')
    try {
      const answer = await apiRequest('createSessionRoom', { user_id, union_id: peer.unionId })
      // The room may come under data or be the answer itself.
      const room: CallRoom = asRecord(answer.data ?? answer)
      if (!room.wechat_user_uid || !room.channel_name) return giveUp('创建通话房间失败')
      await invite(room, callType)
      hideLoading()
      await toPath(CALL_PATH, callerQuery(room, callType))
    } catch (error) {
      log.error('发起通话失败', error)
      giveUp('发起失败')
    }
  }
}
