/*
 * Loads the address of the server's web login and turns its closing message into the app's
 * `loginUpdata` event. The message alone is not enough: the event goes out only if the app counts
 * as signed in at that moment.
 */
import { settings } from '@/common/settings'
import { isSignedIn } from '@/common/signIn'
import { useResourceOnce } from '@/composables/useResource'
import { emit } from '@/platform/events'
import { alert } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { fetchAuthPage, useAuthPageKeys } from './authDomain'

const LOGIN_DONE = '666'

/**
 * Without an address this shows an alert and resolves with undefined instead of failing.
 */
async function fetchAddress() {
  const query = { wxapp: settings.wechatAppId, sessionKey: storage.get('session_key') ?? '' }
  return (await fetchAuthPage('/pages/index/weblogin/', query)) || void alert({ content: 'auth_domain未配置' })
}

/** Shows the server's web login in a web view, and accepts messages from that web view only. */
export function useWebLoginRelay() {
  const address = useResourceOnce(fetchAddress)
  const view = useAuthPageKeys(
    'web-login',
    () => address.data,
    (key) => key === LOGIN_DONE && isSignedIn() && emit('loginUpdata'),
  )
  return { address, ...view }
}
