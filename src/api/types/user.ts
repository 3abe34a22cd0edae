import type { PermissionMap, RoleName } from '@/utils/roles'
import type { AuthTokens, Id } from './common'

export interface UserRecord extends AuthTokens {
  id?: Id
  session_key?: string
  phone?: string
  phone_number?: string
  mobile?: string
  phone_user_id?: Id
  wechat_user_id?: Id
  union_id?: string
  open_user_id?: Id
  nick_name?: string
  nickname?: string
  head_img_url?: string
  /** Valid for the current pharmacy only. */
  roles?: RoleName[]
  permissions?: PermissionMap
  new_wechat_user?: boolean
  is_doctor?: boolean
  market_name?: string
  /** 0 for a first-level sales manager. */
  parent_id?: Id
}
