/*
 * Derives from one user record both the identity given to the push client and the request that
 * binds the device on the server.
 */
import type { PushBindRequest } from '@/api/types/app'
import type { UserRecord } from '@/api/types/user'
import { asList, asNumber, asText, firstText } from '@/utils/loose'

export type PushUser = UserRecord & { user_id?: unknown }

/** The server writes 0 for an id that the account lacks. */
const firstId = (...ids: unknown[]) => firstText(...ids.filter((id) => asText(id) !== '0'))

/** How the push service addresses this user. */
export const identityOf = (user: PushUser) => ({
  alias: firstId(user.wechat_user_id, user.phone_user_id, user.id, user.user_id, user.phone),
  mobileNumber: asText(user.phone),
  tags: asList(user.roles).map(String),
})

/**
 * A user with the ids 201 and 101 binds as wechat_user 201, one with 0 and 102 as phone_user 102.
 * Without either there is no request, although `id` may still give an alias.
 */
export function bindRequestOf(reg_id: string, user: PushUser): PushBindRequest | undefined {
  if (asNumber(user.wechat_user_id) > 0) return { reg_id, user: asText(user.wechat_user_id), type: 'wechat_user' }
  const phoneUser = firstId(user.phone_user_id)
  return phoneUser ? { reg_id, user: phoneUser, type: 'phone_user' } : undefined
}
