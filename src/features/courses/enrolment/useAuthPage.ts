/*
 * Finds the address of one of two outside pages that authorize a visitor or bind a student.
 * `authorizationPage` and `bindStudentPage` turn the page's query and the stored session into a
 * route with ordered pairs, which `useAuthPage` passes to `fetchAuthPage`. A found address goes
 * into `address`, and a failed request fills `failure`. Without an address, `skip` stores the
 * results that the page below reads and goes back.
 */
import { ref, shallowRef } from 'vue'
import { settings } from '@/common/settings'
import { useLeave } from '@/composables/useLeave'
import { fetchAuthPage } from '@/features/account/session/authDomain'
import { goBackOrHome } from '@/platform/navigation'
import { storage } from '@/platform/storage'
import { useUserStore } from '@/store/user'
import { failureText } from '@/utils/failure'
import { asRecord, asText } from '@/utils/loose'
import type { Query } from '@/utils/url'
import { BindResult } from './bindResult'
import { reasonOf, type PageFailure } from './visit'

export type AuthPageQuery = Partial<Record<'sharer_id' | 'pid' | 'pharmacy_id' | 'class_type' | 'bindCode', string>>

interface AuthPage {
  route: string
  pairs: Query
  /** How soon to go back when the server names no authorization domain, and what else to leave for the page below. */
  withoutDomain: { afterMs: number; bindEventDomain?: string }
}

/**
 * A missing `env` becomes undefined, which drops its pair from the address. The other values fall
 * back to empty text and keep theirs.
 */
const sessionPairs = () => ({
  skey: storage.get('session_key') ?? '',
  env: storage.get('apiHeader') || undefined,
  wid: useUserStore().weUserId ?? '',
  wxapp: settings.wechatAppId,
})

export function authorizationPage({ class_type, sharer_id = '', pid = '', pharmacy_id = '' }: AuthPageQuery): AuthPage {
  const { skey, env, wid, wxapp } = sessionPairs()
  // A `normal` class is sent alone. Otherwise `sharer_id` and `pid` go out, even when they are
  // empty.
  const subject = class_type === 'normal' ? { class_type } : { sharer_id, pid }
  return {
    route: '/pages/live/files/liveRoom/authorizationH5/',
    pairs: { skey, ...subject, pharmacy_id, env, wid, code_id: storage.get('live_scene_signUp') ?? '', wxapp },
    withoutDomain: { afterMs: 0 },
  }
}

export function bindStudentPage({ pharmacy_id = '', bindCode = '' }: AuthPageQuery): AuthPage {
  const { skey, env, wid, wxapp } = sessionPairs()
  return {
    route: '/pages/live/files/qhLiveRoom/bindStudentH5/',
    pairs: { skey, class_type: 'normal', pharmacy_id, bindCode, wid, env, wxapp },
    withoutDomain: { afterMs: 300, bindEventDomain: BindResult.profileNeeded },
  }
}

/** Finds the address of an outside page of the authorization domain, or goes back when there is none. */
export function useAuthPage({ route, pairs, withoutDomain: { afterMs, bindEventDomain } }: AuthPage) {
  const address = ref('')
  const failure = shallowRef<PageFailure>()
  const page = useLeave()

  function skip() {
    // Stored before going back, because the page below looks for `bindEvent` as soon as it is
    // shown.
    storage.set('bindEvent', BindResult.agreed)
    if (bindEventDomain) storage.set('bindEventDomain', bindEventDomain)
    return goBackOrHome()
  }

  fetchAuthPage(route, pairs).then(
    (found) => (found ? (address.value = found) : page.after(afterMs, skip)),
    (error: unknown) => {
      failure.value = {
        title: failureText(error, '') || undefined,
        message: `getLiveDomain接口${asText(asRecord(error).code)}：${reasonOf(error)}`,
        additionalInfo: { 页面: '学员绑定头像页' },
      }
    },
  )

  return { address, failure }
}
