import { entry } from './entry'
import type { CallRoom } from './types/call'
import type { ChatHistoryPage } from './types/chat'
import type { AuthTokens, Id, NoParams, PageParams } from './types/common'
import type {
  BroadcastMessage,
  CourseContactRecord,
  DirectMessage,
  ImHistoryRecord,
  ImSessionRecord,
  ImUserInfo,
  ServiceAgent,
} from './types/im'
import type { UserJumpEcho } from './types/workbench'

/** Chat through the server's IM relay, IM user data, welcome messages and voice calls. */
export const imApi = {
  wukongRefreshToken: entry<NoParams, AuthTokens>({
    method: 'post',
    url: '/api/v1/im/wukong/refresh_token',
    requireAuth: true,
  }),

  getWkInfo: entry<{ user_id: string }, ImUserInfo>({ method: 'get', url: '/api/v1/mp/user/wk_info', isAuth: true }),

  getWkSession: entry<NoParams, { sessions?: ImSessionRecord[] | null }>({
    method: 'get',
    url: '/api/v1/im/wukong/session',
    isAuth: true,
  }),

  getImInfo: entry<{ sharer_id?: Id }, ServiceAgent | { data: ServiceAgent }>({
    method: 'get',
    url: '/api/v1/im/wukong/cs/info',
    isAuth: true,
  }),

  getImlist: entry<NoParams, CourseContactRecord[]>({ method: 'get', url: '/api/v1/im/user/live/info', isAuth: true }),

  wukongMessageJoin: entry<{ channel_id: string; user_id: string; channel_type: number }>({
    method: 'post',
    url: '/api/v1/im/wukong/channel/join',
    requireAuth: true,
  }),

  getWukongMessageHistory: entry<{ room_id: string; start_message_seq: number; limit: number }, ImHistoryRecord[]>({
    method: 'get',
    url: '/api/v1/im/wukong/message/history',
    requireAuth: true,
  }),

  wukongMessageChat: entry<PageParams & { im_uid: string; owner_im_uid?: string }, ChatHistoryPage>({
    method: 'get',
    url: '/api/v1/im/wukong/message/chat',
    requireAuth: true,
  }),

  wukongMessageSend: entry<DirectMessage, { message?: string }>({
    method: 'post',
    url: '/api/v1/im/wukong/message/send',
    requireAuth: true,
  }),

  wukongMessageRead: entry<{ target_im_uid: string; is_read_all: boolean }>({
    method: 'post',
    url: '/api/v1/im/wukong/message/read',
    requireAuth: true,
  }),

  wukongMessageBroadcast: entry<BroadcastMessage>({
    method: 'post',
    url: '/api/v1/im/wukong/message/broadcast',
    requireAuth: true,
  }),

  wukongMessageCheckBanned: entry<{ live_id: Id; text: string }, { is_block?: boolean }>({
    method: 'post',
    url: '/api/v1/im/wukong/message/check_banned',
    requireAuth: true,
  }),

  getUserSign: entry({ method: 'post', url: '/api/v1/im/user/sig', isAuth: true }),

  saveImSeesion: entry({ method: 'post', url: '/api/v1/im/user/session', isAuth: true }),

  callUserJump: entry<UserJumpEcho>({ method: 'get', url: '/api/v1/mp/user/chat/echo', requireAuth: true }),

  getWelcomMsg: entry({ method: 'get', url: '/api/v1/im/user/welcome_msg/default', isAuth: true }),

  createSessionRoom: entry<{ user_id: string; union_id: string }, CallRoom>({
    method: 'post',
    url: '/api/v1/mp/manager/call/session/common',
    requireAuth: true,
  }),

  getSessionToken: entry<{ channel_name: string; uid: number }, string | { token: string }>({
    method: 'post',
    url: '/api/v1/mp/manager/call/token/common',
    requireAuth: true,
  }),

  // Paths not confirmed with the server yet.
  getWukongConversationList: entry({ method: 'get', url: '/api/v1/im/wukong/conversation/list', requireAuth: true }),

  getUserOnlineStatus: entry({ method: 'get', url: '/api/v1/im/user/online_status', requireAuth: true }),

  getWelcomMsgList: entry({ method: 'get', url: '/api/v1/im/user/welcome_msg', requireAuth: true }),

  getWelcomSendClass: entry({ method: 'get', url: '/api/v1/im/user/welcome_msg/send_class', requireAuth: true }),

  postWelcomMsg: entry({ method: 'post', url: '/api/v1/im/user/welcome_msg', requireAuth: true }),

  putWelcomMsg: entry({ method: 'put', url: '/api/v1/im/user/welcome_msg/:id', requireAuth: true }),

  deleteWelcomMsg: entry({ method: 'delete', url: '/api/v1/im/user/welcome_msg/:id', requireAuth: true }),
}
