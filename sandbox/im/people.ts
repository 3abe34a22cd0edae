import { toImUid } from '@/utils/imUid'
import { defineState } from '../core/state'
import { picture } from '../media/pictures'
import { imUidOf, users, type User } from '../seed/account/users'

/** An account, or any IM uid: "system", or that of a guest. */
export type Party = User | string

export const uidOf = (party: Party) => (typeof party === 'string' ? party : imUidOf(party))

const guests = defineState(() => new Map<string, { name: string; wechat_user_id: number }>())

/** Somebody without an account, such as one of a live room's crowd. The same name always gives the same IM uid. */
export function guest(name: string) {
  const uid = toImUid(`guest-${Buffer.from(name).toString('hex')}`)
  if (!guests().has(uid)) guests().set(uid, { name, wechat_user_id: 9001 + guests().size })
  return uid
}

export const userOfImUid = (uid: string) => users().rows.find((user) => imUidOf(user) === uid)

export function profileOf(uid: string) {
  const user = userOfImUid(uid)
  if (user) return { nickname: user.nick_name, avatar: user.head_img_url, wechat_user_id: user.wechat_user_id }
  const known = guests().get(uid)
  return known && { nickname: known.name, avatar: picture('avatar', known.name), wechat_user_id: known.wechat_user_id }
}
