import type { Id } from '@/api/types/common'
import type { ChatLine } from '@/api/types/chat'
import type { ComplaintOrderRow } from '@/api/types/complaint'
import type { PeriodLesson } from '@/api/types/course'
import type { PaidSeatMark, UnopenedConsultation } from '@/api/types/doctor'
import type { ChatTarget } from '@/api/types/im'
import type { CivilianOrderDraft } from '@/api/types/mallProduct'
import type { PharmacyRecord } from '@/api/types/pharmacy'
import type { UserRecord } from '@/api/types/user'
import type { ErrorReportMark, VideoProgressEntry } from '@/api/types/videoProgress'
import { isRecord } from '@/utils/loose'

type Guard<T> = (value: unknown) => value is T

const text: Guard<string> = (value) => typeof value === 'string'
const id: Guard<Id> = (value) => typeof value === 'string' || typeof value === 'number'
const flag: Guard<boolean | Id> = (value) => typeof value === 'boolean' || id(value)
const record = <T>() => isRecord as Guard<T>

/** Every key of the phone's local storage, with the test that its value must pass to count as present. */
export const storageKeys = {
  // Session
  /** Present means signed in. */
  token: id,
  Authorization: text,
  AuthorizationExpiry: id,
  /** Phones on which an earlier version restarted while signed out hold an empty record. */
  userinfo: (value: unknown): value is UserRecord => isRecord(value) && Object.keys(value).length > 0,
  session_key: text,
  set_session_key_time: text,
  service_login: id,
  group_id: id,
  corp_id: id,
  wechat_user_id: id,
  wukong_im_uid: text,
  wukong_im_token: text,
  drugStore: record<Partial<PharmacyRecord>>(),
  drugStoreId: id,
  wx_bind_return_url: text,
  login_display_ios: flag,
  /** Who shared the link by which the app was installed. */
  install_sharerId: id,
  install_pharmacyId: id,
  install_campPeriod: id,

  // Backend
  apiHeader: text,
  env_systeam: id,

  // Push and updates
  app_push_enabled: flag,
  jpush_asked_after_login: flag,
  jpush_registration_id: text,
  _app_restart_snapshot: record<Record<string, unknown>>(),
  /** Downloaded, but not installed yet. */
  hot_update_package: record<{ url: string; filePath: string }>(),

  // Links and scenes
  live_sharer_id: id,
  live_id: id,
  live_campPeriod: id,
  /** The scene code through which the user arrived. */
  live_scene: id,
  live_scene_signUp: id,
  live_scene_user: id,
  /** The pairs of a member invitation, as its link wrote them. */
  memberSharer: record<Record<string, string>>(),
  pharmacy_id: id,
  clipboard_goto_pending: text,
  /** Of the share code that the user has written last. */
  own_scene_code: text,
  /** "wxwork" inside the enterprise WeChat client. */
  environment: text,

  // Live rooms
  /** The live that the user broadcasts, until the server knows of its end. */
  live_on_air: record<{
    bindId: string
    liveId: string
    channelId: string
    isStopping: boolean
    anchor: Pick<UserRecord, 'id' | 'union_id' | 'phone_user_id'>
  }>(),
  /** A lottery that a manager has just started, as JSON text; an older version stored the record itself. */
  liveLotteryPendingApply: (value: unknown): value is string | object => text(value) || isRecord(value),
  orderListMode: text,
  openCivilianOrderList: id,

  // Orders
  /** The place of the tab that the order list opens on. */
  switchOrderType: id,
  /** When WeChat has reported each of these payments. */
  paid_in_wechat: record<Record<string, number>>(),

  // Complaints
  selectedOrderInfo: record<ComplaintOrderRow & { category?: string }>(),
  selectedComplaintReason: record<{ reasonId: string; reason: string }>(),
  /** The form as JSON text, while the user picks another order or reason. */
  complainFormData: text,

  // Messaging
  wukong_chat_target: record<ChatTarget>(),
  /** Followed by the peer's union id: use `storage.item`. */
  chat_draft_: text,
  /** What chats have not sent, by the peer's union id. */
  unsent_lines: record<Record<string, ChatLine[]>>(),
  /** The recipients of the mass message about to be written, as JSON text or as the list itself. */
  group_send_students: (value: unknown): value is string | unknown[] => text(value) || Array.isArray(value),

  // Shop
  historySearch: (value: unknown): value is string[] => Array.isArray(value) && value.every(text),
  civilian_order_draft: record<CivilianOrderDraft>(),
  BASE_COLOR: text,
  /** The health questionnaire that the customer has left unfinished. */
  table_id: id,
  /** The outcome of the student-bind page. */
  bindEvent: id,
  bindEventDomain: id,

  // Sales
  /** The text last pasted into the health table builder. */
  pasteText: text,

  // Consultations
  /** Followed by a doctor's id: use `storage.item`. */
  whetherPay_: record<PaidSeatMark>(),
  /** Followed by a doctor's id: the last consultation whose chat has not opened yet. */
  unopenedConsultation_: record<UnopenedConsultation>(),

  // The console's pages
  /** What doctors have written and not sent yet, the newest first. */
  console_drafts: Array.isArray as Guard<{ item: string; written: unknown }[]>,

  // Courses
  /** The lesson that is being shared, for the page on which trainees are ticked. */
  shareSheetItem: record<PeriodLesson>(),
  videoProgressMap: record<Record<string, VideoProgressEntry>>(),
  errorReportMap: record<Record<string, ErrorReportMark>>(),
}

export type StorageKey = keyof typeof storageKeys
export type StoredValue<K extends StorageKey> = (typeof storageKeys)[K] extends Guard<infer T> ? T : never
