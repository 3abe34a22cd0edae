/*
 * Defines the demo accounts, builds the user table from them and keeps the tokens of those signed
 * in. The account names tie the accounts to their roles, rights and sales details, which are
 * merged when the table is built. Signing in stores a user id under random tokens, and userOfToken
 * and userOfImToken lead from a token back to the user's row. Signing out or revoking deletes the
 * stored token.
 */
import { randomUUID } from 'node:crypto'
import type { UserRecord } from '@/api/types/user'
import type { PharmacyRight, RoleName } from '@/utils/roles'
import { refuse } from '../../core/answers'
import { control, oneOf, startingWith } from '../../core/controls'
import { defineState, defineTable } from '../../core/state'
import { picture } from '../../media/pictures'
import { PharmacyId } from '../pharmacy/pharmacies'

export interface User {
  id: number
  nick_name: string
  head_img_url: string
  phone?: string
  phone_user_id?: number
  union_id?: string
  wechat_user_id?: number
  password?: string
  market_name?: string
  mall_info?: UserRecord['mall_info']
  /** The pharmacies that the user works for, by id, with the roles held in each. */
  rolesByPharmacy: Record<string, RoleName[]>
  /** The rights held in each of them; all when left out. */
  rights?: PharmacyRight[]
  /**
   * Taken out by userRecord, so the app does not receive it with the user.
   */
  defaultPharmacyId?: number
  parent_id?: number
  is_doctor?: boolean
  is_manager?: boolean
}

/**
 * Shared by the accounts that have an entry in staffRoles; the others get no password.
 */
export const DEMO_PASSWORD = 'qihe2026'

/** The demo accounts. `id` is the user id; the phone account's is 100 higher and the WeChat account's 200. */
export const accounts = {
  customer: { id: 1, name: '李秀英', phone: '13800000001', about: 'customer with orders, courses and chats' },
  newcomer: { id: 2, name: '王建国', phone: '13800000002', about: 'customer with no records yet' },
  wechatOnly: {
    id: 3,
    name: '山间清风',
    phone: undefined,
    about: 'customer without a phone number, asked for one at 优惠券',
  },
  manager: { id: 4, name: '陈晓岚', phone: '13900000001', about: 'manager of two pharmacies, with no default' },
  service: { id: 5, name: '周小禾', phone: '13900000002', about: 'customer service' },
  admin: { id: 6, name: '赵明远', phone: '13900000003', about: 'pharmacy administrator' },
  assistant: {
    id: 7,
    name: '林小满',
    phone: '13900000004',
    about: 'customer service who orders only in her own pharmacy',
  },
  supervisor: { id: 8, name: '方正清', phone: '13900000005', about: 'platform administrator' },
  doctor: { id: 9, name: '孙慧', phone: '13900000006', about: 'doctor who reviews health archives' },
} as const

export type Account = keyof typeof accounts

/**
 * An entry here is what makes an account staff: it brings the password and the market name as well
 * as the roles. The inner keys are pharmacy ids.
 */
const staffRoles: Partial<Record<Account, User['rolesByPharmacy']>> = {
  manager: {
    [PharmacyId.live]: ['manager', 'live_manager'],
    [PharmacyId.order]: ['shop', 'customer_service'],
    [PharmacyId.pending]: ['applicant'],
  },
  service: { [PharmacyId.live]: ['customer_service'] },
  admin: { [PharmacyId.live]: ['pharmacy_admin', 'shop'] },
  assistant: { [PharmacyId.live]: ['customer_service'] },
  supervisor: { [PharmacyId.live]: ['admin'] },
  doctor: { [PharmacyId.live]: ['doctor'] },
}

/**
 * An empty list and a missing entry are opposites: assistant has no rights at all, while manager,
 * who is not listed, gets all of them through the default in userRecord.
 */
const limitedRights: Partial<Record<Account, PharmacyRight[]>> = {
  service: ['cross_pharmacy_order'],
  assistant: [],
  doctor: [],
}

const salesChannels: Partial<Record<Account, User['mall_info']>> = {
  manager: { team_name: '杭州直营一部', role: 'store', address: '杭州市西湖区文三路 128 号' },
  service: { team_name: '杭州直营一部', role: 'staff' },
  assistant: { team_name: '杭州直营一部', role: 'staff' },
}

export const users = defineTable(() =>
  Object.entries(accounts).map(([account, { id, name, phone }]): User => {
    // Undefined for customers, and the password, market name and roles below depend on that. The
    // cast is needed because Object.entries types its keys as plain strings.
    const roles = staffRoles[account as Account]
    // Account 1 gets phone id 101 and WeChat id 201. An account without a phone number has no
    // phone_user_id either. The manager and doctor flags are spread in, so for other accounts
    // those keys are absent, not false.
    return {
      id,
      nick_name: name,
      head_img_url: picture('avatar', name),
      phone,
      phone_user_id: phone && 100 + id,
      union_id: `union-${id}`,
      wechat_user_id: 200 + id,
      password: roles && DEMO_PASSWORD,
      market_name: roles && name,
      mall_info: salesChannels[account as Account],
      rolesByPharmacy: roles ?? {},
      rights: limitedRights[account as Account],
      ...(account === 'manager' && { parent_id: 0, is_manager: true }),
      ...(account === 'doctor' && { is_doctor: true }),
    }
  }),
)

export const userOf = (account: Account) => users().get(accounts[account].id)

/**
 * Gives undefined for an unknown number, leaving the caller to decide what that means.
 */
export const userOfPhone = (phone: string) => users().rows.find((user) => user.phone === phone)

/** Staff name a customer by the user id or by the `phone_user_id`; this gives the user id for either. */
export const customerIdOf = (id: number) => users().rows.find((user) => user.phone_user_id === id)?.id ?? id

/** Answers the code on which the app offers to bind a phone number. */
export const requirePhone = (user: User) => user.phone ?? refuse('请先绑定手机', { code: 40004 })

/**
 * User 1 becomes im:union-1; a user without a union id falls back to the user id, as in
 * im:phone-12. The two prefixes keep these forms from clashing.
 */
export const imUidOf = (user: User) => `im:${user.union_id ?? `phone-${user.id}`}`

/** The user as the server shows it, with the roles held in that pharmacy (else in the first). */
export function userRecord(user: User, pharmacyId?: string | number): UserRecord {
  // The password must not reach an answer, so it is taken out before the rest is spread. The
  // default for rights applies only when they are undefined, so an empty list stays empty.
  const { password: _, defaultPharmacyId: __, rolesByPharmacy, rights = ['all'], ...fields } = user
  // Object.keys lists whole-number keys in ascending order, so the first pharmacy is the one with
  // the lowest id, not the one written first.
  const employers = Object.keys(rolesByPharmacy)
  // A pharmacy the user does not work for gives an empty role list. Rights are not kept per
  // pharmacy, so every employer gets the same list.
  return {
    ...fields,
    team_name: user.mall_info?.team_name,
    roles: rolesByPharmacy[pharmacyId || employers[0] || ''] ?? [],
    permissions: Object.fromEntries(employers.map((id) => [id, rights])),
  }
}

const WEEK_MS = 7 * 24 * 3_600_000
/**
 * Bearer and IM tokens live in separate maps, so one kind cannot be used as the other. Each maps a
 * token to a user id, which lets one user hold several at once.
 */
const tokens = defineState(() => ({ bearer: new Map<string, number>(), im: new Map<string, number>() }))

/**
 * Only the id is stored with a token, so the user is looked up in the table on every call and
 * later changes to the row are seen.
 */
export const userOfToken = (token = '') => users().find(tokens().bearer.get(token))
export const userOfImToken = (token = '') => users().find(tokens().im.get(token))

/**
 * Each call adds another token and leaves the earlier ones working.
 */
export function issueImCredentials(user: User) {
  const im_token = randomUUID()
  tokens().im.set(im_token, user.id)
  return { im_uid: imUidOf(user), im_token }
}

export function issueToken(user: User) {
  const token = randomUUID()
  tokens().bearer.set(token, user.id)
  // The expires_at value is a span of 604,800,000 milliseconds, not a moment in time.
  return { token, expires_at: WEEK_MS }
}

/** What a successful sign-in answers: the user with fresh tokens. */
export const signIn = (user: User) => ({ ...userRecord(user), ...issueImCredentials(user), ...issueToken(user) })

/**
 * Ends only the sign-in that this bearer token belongs to; the same user's other tokens stay.
 */
export const signOut = (token = '') => void tokens().bearer.delete(token)

/**
 * The choices are the account keys, shown with the person's name, and first names the key handed
 * to startingWith.
 */
export const anAccount = (label: string, first: Account = 'customer') =>
  oneOf(label, () =>
    startingWith(
      first,
      (Object.keys(accounts) as Account[]).map((key) => [key, `${accounts[key].name} (${key})`]),
    ),
  )

export const revokeTokens = control(
  'faults/revoke-tokens',
  "Revoke an account's sign-ins",
  { account: anAccount('Account') },
  ({ account }: { account: Account }) => {
    // Goes through both maps, so the account loses its bearer and its IM tokens together.
    for (const issued of Object.values(tokens())) {
      // Deleting from a Map while looping over it is allowed, and the entries not yet reached are
      // still visited.
      for (const [token, userId] of issued) if (userId === accounts[account].id) issued.delete(token)
    }
  },
)
