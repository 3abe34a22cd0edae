/*
 * Connects the user lists of a broadcast room with the requests that fill them and the actions on
 * their rows. Opening a list first passes a check of role and room data; a row's button then leads
 * to a ban, the lifting of one, or the removal of a manager. All three ask for confirmation, send,
 * and reload the list. The room is read at the time of each call, so ids that arrive later are
 * picked up.
 */
import type { LiveBanType } from '@/api/types/liveAudience'
import { apiRequest, tryRequest } from '@/common/request'
import { isAdminRole } from '@/features/live/room/viewer'
import { chooseAction, confirm, toast } from '@/platform/feedback'
import { createUserList, userListCall, type UserListQuery } from '@/utils/createUserList'
import {
  isBanList,
  liveBanTypes,
  liveRemovalQuestions,
  type LiveBanListKind,
  type LiveUserListKind,
  type LiveUserListRow,
} from '@/utils/liveUserList'
import { withQuery } from '@/utils/url'
import type { BroadcastRoom } from './useBroadcastRoom'

const NO_CHANNEL = '缺少群频道信息'
const NO_PHARMACY = '缺少药店信息'

export type Audience = ReturnType<typeof createAudience>

/** The user lists of the broadcasting page, and what a manager does to a row of the open one. */
export function createAudience(room: BroadcastRoom) {
  const list = createUserList(request)

  // Repeats part of the checks in `refusalToOpen`, because the list also calls this when it
  // reloads. A missing id gives a toast and `undefined` instead of a request.
  async function request(query: UserListQuery) {
    if (!room.liveId) return void toast('缺少直播间 id')
    if (query.kind !== 'managers' && !room.pharmacyId) return void toast(NO_PHARMACY)
    const [name, params] = userListCall(query, room.liveId, room.pharmacyId)
    return apiRequest(name, params)
  }

  // Returns the first reason that applies. Managers need no pharmacy, and ban lists open without a
  // channel, although lifting a ban from them does need one.
  function refusalToOpen(kind: LiveUserListKind) {
    if (kind === 'managers' && !isAdminRole()) return '仅平台管理员可查看管理员列表'
    if (!room.liveId) return '缺少直播信息'
    if (kind !== 'managers' && !room.pharmacyId) return NO_PHARMACY
    return !isBanList(kind) && !room.channelId ? NO_CHANNEL : undefined
  }

  /** Tells whether the panel has opened. */
  function open(kind: LiveUserListKind) {
    const refusal = refusalToOpen(kind)
    if (refusal) toast(refusal)
    else void list.openUserListPanel(kind)
    return !refusal
  }

  async function askThenSend(content: string, send: () => Promise<object | undefined>, doneText: string) {
    // `send` runs only after a yes, and a falsy result ends here, so neither the toast nor the
    // reload follows.
    if (!(await confirm({ title: '提示', content })) || !(await send())) return
    toast(doneText)
    await list.reload()
  }

  // One body serves both setting and lifting a ban; only the request name differs.
  const banOf = (row: LiveUserListRow, type: LiveBanType) => ({
    pharmacy_id: room.pharmacyId,
    id: room.liveId,
    period_id: room.periodId,
    union_id: row.unionId,
    type,
    room_id: room.channelId,
  })

  async function ban(row: LiveUserListRow) {
    if (!row.unionId) return toast('缺少用户 union_id')
    if (!room.channelId) return toast(NO_CHANNEL)
    const action = await chooseAction(['拉黑', '禁言'])
    if (!action) return

    const send = () => tryRequest('liveStreamingBlackOp', banOf(row, action === '拉黑' ? 'black' : 'talk'))
    await askThenSend(action === '拉黑' ? '确定将该用户拉黑吗？' : '确定将该用户禁言吗？', send, '已提交')
  }

  function liftBan(row: LiveUserListRow, kind: LiveBanListKind) {
    if (!row.unionId) return toast('缺少 union_id，无法移除')
    if (!room.channelId) return toast(NO_CHANNEL)
    const send = () => tryRequest('liveStreamingBlackOpPut', banOf(row, liveBanTypes[kind]))
    return askThenSend(liveRemovalQuestions[kind], send, '已移除')
  }

  // Managers are removed by the row's `id`, whereas bans go by `unionId`. An `id` of blanks counts
  // as missing.
  function removeManager({ id }: LiveUserListRow) {
    if (!room.channelId) return toast(NO_CHANNEL)
    if (!id.trim()) return toast('缺少管理员 id')
    const _url = withQuery('', { room_id: room.channelId })
    const send = () => tryRequest('deleteLiveStreamingLiveManager', { id, _url })
    return askThenSend(liveRemovalQuestions.managers, send, '已移除')
  }

  /** What a row's button does depends on the list that the row is in. */
  function act(row: LiveUserListRow, kind: LiveUserListKind) {
    // The ban lists must be handled first: whatever is neither a ban list nor "managers" falls
    // through to `ban`.
    if (isBanList(kind)) return liftBan(row, kind)
    return kind === 'managers' ? removeManager(row) : ban(row)
  }

  return { list, open, act }
}
