/*
 * Answers the calls about a signed-in user's own account: profile, phone number, pharmacies, bound
 * accounts and deletion. Most handlers change the user object directly, while group membership and
 * deletion requests live in separate state, keyed by user object and by user id. Accounts count as
 * bound when they hold the same group id, and listing, switching and unbinding all pass through
 * the same membership check.
 */
import type { DeletionStatus } from '@/api/types/auth'
import { asNumber, sameId } from '@/utils/loose'
import { notFound, paged, refuse } from '../../core/answers'
import { control, oneOf } from '../../core/controls'
import { on } from '../../core/rest'
import { defineState } from '../../core/state'
import { pharmacies } from '../../seed/pharmacy/pharmacies'
import { redeemSmsCode } from '../../seed/account/sms'
import {
  accounts,
  anAccount,
  requirePhone,
  signIn,
  userOfPhone,
  userRecord,
  users,
  type Account,
  type User,
} from '../../seed/account/users'

on('getUserInfo', ({ user, pharmacyId }) => userRecord(user, pharmacyId))

on('updateUserNA', ({ user, params }) => {
  Object.assign(user, { nick_name: params.nickname, head_img_url: params.avatar })
})

// A number already in use is refused before the code is redeemed, and the phone changes only after
// both steps have passed.
on('modifyPhone', ({ user, params }) => {
  if (userOfPhone(params.phone)) refuse('该手机号已被使用')
  redeemSmsCode(params)
  user.phone = params.phone
})

// Pharmacies

on('getMeStore', ({ user, params }) => {
  // Pharmacy ids are the keys of rolesByPharmacy, so holding a role there is what makes a pharmacy
  // the user's own.
  const own = pharmacies().rows.filter(({ id }) => id in user.rolesByPharmacy)
  return paged(params.type ? own.filter(({ type }) => type === params.type) : own, params)
})

on('getDefaultPharmacy', ({ user }) => ({ id: user.defaultPharmacyId }))

on('setDefaultPharmacy', ({ user, params }) => {
  if (!(params.pharmacy_id in user.rolesByPharmacy)) refuse('您不属于该药店')
  user.defaultPharmacyId = asNumber(params.pharmacy_id)
})

// Bound accounts

const groupIds = defineState(() => new Map<User, number>())

/**
 * Gives a user without a group a new one on first need. With no groups yet the id is max(500) + 1
 * = 501, and while 501 is the highest in use the next is 502.
 */
function groupOf(user: User) {
  if (!groupIds().has(user)) groupIds().set(user, Math.max(500, ...groupIds().values()) + 1)
  return groupIds().get(user) ?? notFound()
}

/** Only a member may see or change a group. */
function membersOf(groupId: unknown, member: User) {
  // groupOf may create a group here, so a user who was never bound is compared by a fresh id
  // instead of by undefined.
  if (!sameId(groupOf(member), groupId)) refuse('账号未绑定')
  return users().rows.filter((user) => sameId(groupIds().get(user), groupId))
}

/**
 * Searches only the accounts passed in, which callers take from membersOf, so an id outside the
 * group is refused like an unknown one.
 */
const withPhoneUserId = (among: User[], id: unknown) =>
  among.find((user) => sameId(user.phone_user_id, id)) ?? refuse('账号未绑定')

on('postBindAccount', ({ user, params }) => {
  requirePhone(user)
  // With a group id the user moves into that group, leaving any earlier one; without it the user
  // keeps the present group or gets a new one.
  if (params.group_id) groupIds().set(user, asNumber(params.group_id))
  return { group_id: groupOf(user) }
})

on('getBindAccountList', ({ user, params }) =>
  membersOf(params.group_id, user).map(({ phone_user_id = '', phone, head_img_url }) => ({
    phone_user_id,
    phone,
    head_img_url,
  })),
)

on('switchBindAccount', ({ user, params }) =>
  signIn(withPhoneUserId(membersOf(params.group_id, user), params.phone_user_id)),
)

on('unBindAccount', ({ user, params }) => {
  // The removed user has no group until the next groupOf call, which opens a new one.
  groupIds().delete(withPhoneUserId(membersOf(params.group_id, user), params.phone_user_id))
})

// Account deletion

const deletions = defineState(() => new Map<number, DeletionStatus>())

// The status is undefined for a user who never asked for deletion.
on('getDestroyUserStatus', ({ user }) => ({ status: deletions().get(user.id) }))

on('destroyUser', ({ user }) => void deletions().set(user.id, 'pending'))

on('cancelDestroyUser', ({ user }) => {
  // Only a waiting request can be withdrawn; an approved one, a cancelled one and none at all are
  // refused alike.
  if (deletions().get(user.id) !== 'pending') refuse('没有待审核的申请')
  deletions().set(user.id, 'cancelled')
})

export const setDeletionStatus = control(
  'account/account-deletion',
  'Decide the request to delete an account',
  {
    account: anAccount('Account'),
    status: oneOf<DeletionStatus>('It is', () => [
      ['approved', 'approved'],
      ['pending', 'pending'],
      ['cancelled', 'cancelled'],
    ]),
  },
  ({ account, status }: { account: Account; status: DeletionStatus }) =>
    void deletions().set(accounts[account].id, status),
)
