import { tryRequest } from '@/common/request'
import { toImUid } from '@/utils/imUid'

/** Tells the server, and through it the peer, that all of the peer's messages have been read. */
export function sendReadMark(peerUnionId: string) {
  if (peerUnionId) void tryRequest('wukongMessageRead', { target_im_uid: toImUid(peerUnionId), is_read_all: true })
}
