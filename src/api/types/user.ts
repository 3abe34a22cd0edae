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
  /** Leads a sales team. */
  is_manager?: boolean
  name?: string
  /** The name of an account without a WeChat identity. */
  account?: string
  market_name?: string
  /** The staff member's sales channel; its role is "mechanism", "store" or "staff". */
  mall_info?: { team_name?: string; role?: string; address?: string } | null
  team_name?: string
  /** 0 for a first-level sales manager. */
  parent_id?: Id
}

export interface UserOverview {
  browse_history_count?: number
  collection_count?: number
}
