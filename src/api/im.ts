import { entry, signed } from './entry'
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
  wukongRefreshToken: signed<NoParams, AuthTokens>('post /api/v1/im/wukong/refresh_token'),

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

  wukongMessageJoin: signed<{ channel_id: string; user_id: string; channel_type: number }>(
    'post /api/v1/im/wukong/channel/join',
  ),

  getWukongMessageHistory: signed<{ room_id: string; start_message_seq: number; limit: number }, ImHistoryRecord[]>(
    'get /api/v1/im/wukong/message/history',
  ),

  wukongMessageChat: signed<PageParams & { im_uid: string; owner_im_uid?: string }, ChatHistoryPage>(
    'get /api/v1/im/wukong/message/chat',
  ),

  wukongMessageSend: signed<DirectMessage, { message?: string }>('post /api/v1/im/wukong/message/send'),

  wukongMessageRead: signed<{ target_im_uid: string; is_read_all: boolean }>('post /api/v1/im/wukong/message/read'),

  wukongMessageBroadcast: signed<BroadcastMessage>('post /api/v1/im/wukong/message/broadcast'),

  wukongMessageCheckBanned: signed<{ live_id: Id; text: string }, { is_block?: boolean }>(
    'post /api/v1/im/wukong/message/check_banned',
  ),

  getUserSign: entry({ method: 'post', url: '/api/v1/im/user/sig', isAuth: true }),

  saveImSeesion: entry({ method: 'post', url: '/api/v1/im/user/session', isAuth: true }),

  callUserJump: signed<UserJumpEcho>('get /api/v1/mp/user/chat/echo'),

  getWelcomMsg: entry({ method: 'get', url: '/api/v1/im/user/welcome_msg/default', isAuth: true }),

  createSessionRoom: signed<{ user_id: string; union_id: string }, CallRoom>(
    'post /api/v1/mp/manager/call/session/common',
  ),

  getSessionToken: signed<{ channel_name: string; uid: number }, string | { token: string }>(
    'post /api/v1/mp/manager/call/token/common',
  ),

  // Paths not confirmed with the server yet.
  getWukongConversationList: signed('get /api/v1/im/wukong/conversation/list'),

  getUserOnlineStatus: signed('get /api/v1/im/user/online_status'),

  getWelcomMsgList: signed('get /api/v1/im/user/welcome_msg'),

  getWelcomSendClass: signed('get /api/v1/im/user/welcome_msg/send_class'),

  postWelcomMsg: signed('post /api/v1/im/user/welcome_msg'),

  putWelcomMsg: signed('put /api/v1/im/user/welcome_msg/:id'),

  deleteWelcomMsg: signed('delete /api/v1/im/user/welcome_msg/:id'),
}
