import type { UserRecord } from '@/api/types/user'
import { LOGIN_PATH } from '@/platform/navigation'
import { firstText } from '@/utils/loose'
import { sortRoles } from '@/utils/roles'

export const MY_INFO_PATH = '/pages/mine/subPackages/myInfo/index'
const BIND_WECHAT_PATH = `${LOGIN_PATH}?act=bind-wx`

const CHANNEL_ROLES = new Map([
  ['mechanism', '机构'],
  ['store', '门店'],
  ['staff', '店员'],
])

export interface Visitor {
  user: UserRecord
  hasToken: boolean
  /** Signed in through the staff login. */
  staffLogin: boolean
  ios: boolean
}

export const hasWechatId = (user: UserRecord) => !['', '0'].includes(firstText(user.wechat_user_id))

export function hasIdentity({ token, phone, phone_number, union_id, phone_user_id, wechat_user_id }: UserRecord) {
  return Boolean(token || phone || phone_number || union_id || phone_user_id || wechat_user_id)
}

/** In display order. The server may send a single role bare, and repeat one. */
export function accountRoles(roles: unknown) {
  const names = [roles].flat().map((role) => firstText(role))
  return sortRoles([...new Set(names)].filter(Boolean))
}

export const displayName = ({ union_id, account, nick_name }: UserRecord) =>
  union_id ? nick_name || '微信用户' : account || nick_name || '游客'

export const avatarOf = (user: UserRecord) => (user.union_id && user.head_img_url) || ''

export function infoAreaTarget({ user, hasToken, staffLogin }: Visitor) {
  if (!hasToken) return LOGIN_PATH
  return staffLogin && !hasWechatId(user) ? BIND_WECHAT_PATH : `${MY_INFO_PATH}?scope=consumer`
}

/** "" where a tap on the avatar leads nowhere. */
export function avatarTarget(visitor: Visitor) {
  if (visitor.ios && avatarOf(visitor.user)) return infoAreaTarget(visitor)
  if (visitor.user.wechat_user_id) return ''
  return visitor.hasToken ? BIND_WECHAT_PATH : LOGIN_PATH
}

/** The facts about a staff member's sales channel that the tab shows. */
export function channelFacts({ mall_info }: UserRecord) {
  const team = firstText(mall_info?.team_name)
  const role = firstText(mall_info?.role)
  if (!team && !role) return []

  return [
    { label: '渠道名称', value: team || '-' },
    { label: '身份', value: CHANNEL_ROLES.get(role) ?? role },
    { label: '门店地址', value: role === 'store' ? firstText(mall_info?.address) : '' },
  ].filter((fact) => fact.value)
}
