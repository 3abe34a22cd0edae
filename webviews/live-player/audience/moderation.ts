/*
 * Lets a manager ban a user, lift a ban or remove another manager from a row of the user list.
 * Each action checks its ids, the IM channel and the host first, asks for confirmation if it is a
 * removal, and then hands its request to settle. What changed is never patched into the rows:
 * settle reloads the shared list instead.
 */
import type { UserList } from '@/utils/createUserList'
import type { LiveBan, LiveBanType } from '@/api/types/liveAudience'
import { ignoreApiError } from '@/utils/failure'
import { liveBanTypes, liveRemovalQuestions, type LiveBanListKind, type LiveUserListRow } from '@/utils/liveUserList'
import { withQuery } from '@/utils/url'
import { showModal, toast } from '../../shared/feedback'
import { liveAppRequest } from '../bridge'
import type { LivePlayerPage } from '../page/createLivePlayerPage'
import { holdsOrToast, requireHostOrToast } from '../page/operations'

const BAN_DONE = { black: '已拉黑', talk: '已禁言' }

export type Moderation = ReturnType<typeof createModeration>

const confirmRemove = (content: string) => showModal({ content, confirmText: '移除' })

/** What a manager does to a row of the open list. */
export function createModeration(page: Pick<LivePlayerPage, 'room' | 'requireLiveImChannelIdOrToast'>, list: UserList) {
  const { room } = page

  const hasRoomIds = () => holdsOrToast(room.livePharmacyId && room.liveId, '缺少药店或直播信息')
  const canAnnounce = () => page.requireLiveImChannelIdOrToast() && requireHostOrToast()

  // Reads the room when called, which for liftBan is after the viewer has confirmed, so the
  // request carries the ids of that moment.
  const banOf = (row: LiveUserListRow, type: LiveBanType): LiveBan => ({
    pharmacy_id: room.livePharmacyId,
    id: room.liveId,
    period_id: room.livePeriodId,
    union_id: row.unionId,
    type,
    room_id: room.liveImChannelId,
  })

  async function settle(request: Promise<object>, doneText: string) {
    // A request resolves with an object, so a falsy result can only come from the catch. Such a
    // failure ends here, with neither the success text nor a reload.
    if (!(await request.catch(ignoreApiError))) return
    toast(doneText)
    await list.reload()
  }

  async function runAudienceStreamingBlackOp(row: LiveUserListRow, type: LiveBanType) {
    if (!hasRoomIds() || !holdsOrToast(row.unionId, '缺少 union_id，无法操作') || !canAnnounce()) return
    await settle(liveAppRequest('liveStreamingBlackOp', banOf(row, type)), BAN_DONE[type])
  }

  async function liftBan(row: LiveUserListRow, kind: LiveBanListKind) {
    // The checks precede the question, so nobody is asked to confirm a removal that could not be
    // sent.
    if (!holdsOrToast(row.unionId, '缺少 union_id，无法移除') || !hasRoomIds() || !canAnnounce()) return
    if (!(await confirmRemove(liveRemovalQuestions[kind]))) return
    await settle(liveAppRequest('liveStreamingBlackOpPut', banOf(row, liveBanTypes[kind])), '已移除')
  }

  async function removeManager(row: LiveUserListRow) {
    // Trimmed before the check, so an id made of spaces counts as missing.
    const id = row.id.trim()
    if (!holdsOrToast(id, '缺少管理员 id') || !canAnnounce()) return
    if (!(await confirmRemove(liveRemovalQuestions.managers))) return
    // The channel id travels in the query string of _url, while the manager's id is a field of the
    // payload.
    const _url = withQuery('', { room_id: room.liveImChannelId })
    await settle(liveAppRequest('deleteLiveStreamingLiveManager', { id, _url }), '已移除')
  }

  return { runAudienceStreamingBlackOp, liftBan, removeManager }
}
