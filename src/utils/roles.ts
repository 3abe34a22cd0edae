/** In display order. */
const ROLE_LABELS = {
  super_admin: '超级管理员',
  admin: '平台管理员',
  hospital_admin: '医院管理员',
  ceo: '开店总经办',
  compliance: '开店合规员',
  business: '开店商务员',
  shop: '店长',
  pharmacy_admin: '药店管理员',
  manager: '客服经理',
  manager_assistant: '客服经理助手',
  customer_service: '客服',
  live_manager: '直播管理员',
  column_admin: '科普栏目管理员',
  column_assistant_admin: '栏目助理管理员',
  warehouse_admin: '仓库管理员',
  financial_admin: '财务管理员',
  accountant_admin: '会计',
  pharmacist: '药师',
  doctor: '医生',
  applicant: '店铺申请者',
} as const

export type RoleName = keyof typeof ROLE_LABELS

export type PharmacyRight = 'cross_pharmacy_order' | 'order_review'

/** The rights of a user by pharmacy id; "all" stands for every right. */
export type PermissionMap = Record<string, readonly string[] | null | undefined>

const ROLE_ORDER = Object.keys(ROLE_LABELS)

function isRoleName(role: string): role is RoleName {
  return ROLE_ORDER.includes(role)
}

function rankOf(role: string): number {
  return isRoleName(role) ? ROLE_ORDER.indexOf(role) : ROLE_ORDER.length
}

/** The server may know roles that this version does not; they are shown by name. */
export function roleLabel(role: string): string {
  return isRoleName(role) ? ROLE_LABELS[role] : role
}

/** A copy in display order, with unknown roles last and alphabetical. */
export function sortRoles<Role extends string>(roles: readonly Role[]): Role[] {
  return [...roles].sort((a, b) => rankOf(a) - rankOf(b) || a.localeCompare(b))
}

export function hasAnyRole(roles: readonly string[] | null | undefined, wanted: readonly RoleName[]): boolean {
  return wanted.some((role) => roles?.includes(role))
}

export function hasPharmacyPermission(
  pharmacyId: string | number | null | undefined,
  right: PharmacyRight,
  permissions: PermissionMap | null | undefined,
): boolean {
  if (!pharmacyId || !right) return false
  const rights = permissions?.[pharmacyId]
  return Array.isArray(rights) && (rights.includes(right) || rights.includes('all'))
}
