/*
 * Holds the signed-in user's record and the account group. Both are read from storage once, when
 * the store is created, and the two setters change state and storage together, so a restart finds
 * the same values. The getters put up with a missing record and give null, empty text or an empty
 * list.
 */
import { defineStore } from 'pinia'
import type { Id } from '@/api/types/common'
import type { UserRecord } from '@/api/types/user'
import { storage } from '@/platform/storage'
import { asList } from '@/utils/loose'

interface UserState {
  /** Null while nobody is signed in. */
  userInfo: UserRecord | null
  /** The group of accounts among which the user can switch. */
  group_id: Id | null
}

export const useUserStore = defineStore('user', {
  state: (): UserState => ({
    userInfo: storage.get('userinfo') ?? null,
    group_id: storage.get('group_id') ?? '',
  }),

  getters: {
    userId: ({ userInfo }) => userInfo?.id || null,
    // The stored id wins over the record's. The record is read first all the same, which makes the
    // getter depend on it even when the stored id is used.
    weUserId: ({ userInfo }) => {
      const own = userInfo?.wechat_user_id
      return storage.get('wechat_user_id') || own || null
    },
    userNickname: ({ userInfo }) => userInfo?.nick_name ?? '',
    userPhone: ({ userInfo }) => userInfo?.phone || userInfo?.phone_number || '',
    userRoles: ({ userInfo }) => asList(userInfo?.roles),
  },

  actions: {
    SET_USERINFO(user: UserRecord | null) {
      this.userInfo = user
      storage.set('userinfo', user)
    },

    SET_GROUPID(id: Id | null) {
      this.group_id = id
      storage.set('group_id', id)
    },
  },
})
