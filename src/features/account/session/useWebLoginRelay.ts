import { onScopeDispose } from 'vue'
import { apiRequest } from '@/common/request'
import { settings } from '@/common/settings'
import { isSignedIn } from '@/common/signIn'
import { useResource } from '@/composables/useResource'
import { device } from '@/platform/device'
import { emit } from '@/platform/events'
import { alert } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { asRecord, firstText } from '@/utils/loose'
import { webOriginOf, withQuery } from '@/utils/url'

const VIEW_ID = 'web-login'
const LOGIN_DONE = '666'

async function fetchAddress() {
  const domain = firstText((await apiRequest('getLiveDomain')).data?.auth_domain)
  if (!domain) return void alert({ content: 'auth_domain未配置' })
  const query = { wxapp: settings.wechatAppId, sessionKey: storage.get('session_key') ?? '' }
  return `${withQuery(`${domain}/userinfo`, query)}#/pages/index/weblogin/`
}

function receive(data: unknown) {
  const [message] = [data].flat()
  if (asRecord(message).key === LOGIN_DONE && isSignedIn()) emit('loginUpdata')
}

/** Shows the server's web login, and hears that one web view only. */
export function useWebLoginRelay() {
  const address = useResource(fetchAddress)
  const port = device.webView.connect(VIEW_ID, receive, () => webOriginOf(address.data ?? ''))
  onScopeDispose(port.close)
  return { viewId: VIEW_ID, address, receive }
}
