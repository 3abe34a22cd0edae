import type { UserRecord } from '@/api/types/user'
import { isSameUser } from '@/common/session'
import { storage } from '@/platform/storage'

/** The kind of identity that a further sign-in adds to the signed-in user. */
export type Identity = 'phone' | 'wechat'

/**
 * The signed-in user, to whom the answer of a further sign-in adds an identity. Nothing when the phone number or the
 * WeChat belongs to another user, whom the server has signed in instead.
 */
export function userToExtend(answer: UserRecord, { binding }: { binding: boolean }) {
  const stored = storage.get('userinfo')
  return stored && isSameUser(stored, answer, { binding }) ? stored : undefined
}

/** Keeps the nickname and the avatar that the user has. */
export function addIdentity(stored: UserRecord, answer: UserRecord, identity: Identity): UserRecord {
  if (identity === 'phone') return { ...stored, phone: answer.phone, phone_user_id: answer.phone_user_id }
  return {
    ...stored,
    union_id: answer.union_id,
    wechat_user_id: answer.wechat_user_id,
    open_user_id: answer.open_user_id,
    session_key: answer.session_key || stored.session_key,
    head_img_url: stored.head_img_url || answer.head_img_url,
    nick_name: stored.nick_name || answer.nick_name,
  }
}

/** A binding also renews the token, and WeChat's avatar replaces the user's. */
export function addBinding(stored: UserRecord, answer: UserRecord, identity: Identity): UserRecord {
  const user = addIdentity(stored, answer, identity)
  if (identity === 'wechat' && answer.head_img_url) user.head_img_url = answer.head_img_url
  return { ...user, token: answer.token || stored.token, expires_at: answer.expires_at }
}
