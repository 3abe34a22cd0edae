import { storage } from '@/platform/storage'
import { useWukongImStore } from '@/store/wukongIm'
import { ignore, pollUntil } from '@/utils/async'
import { createLogger } from '@/utils/logger'
import { getImSocketUrl } from './environments'
import { tryRequest } from './request'
import { hasToken } from './request/tokens'

const log = createLogger('imSession')

/** Resolves with whether IM is connected within ten seconds. */
export const waitForIm = () => pollUntil(() => useWukongImStore().wukongImConnected, { tries: 20, everyMs: 500 })

/** Asks for fresh IM credentials, with which the request function signs in, and waits for that. */
export async function refreshImSession(): Promise<boolean> {
  if (!(await tryRequest('wukongRefreshToken', { noMessageFor: ['dropped'] }))) return false
  return waitForIm()
}

function storedCredentials() {
  const uid = storage.get('wukong_im_uid')
  const token = storage.get('wukong_im_token')
  return uid && token ? { uid, token } : undefined
}

/** Brings the IM connection of a signed-in user back; never rejects. */
export async function restoreImSession() {
  if (!storage.get('userinfo') || !hasToken()) return
  if (!storedCredentials()) await refreshImSession()

  const im = useWukongImStore()
  const credentials = storedCredentials()
  const addr = getImSocketUrl()
  if (!credentials) await im.destroy().catch(ignore)
  else if (!im.connected && addr) {
    await im.login({ addr, ...credentials }).catch(ignore)
    // Another phone of the user has fetched newer ones. Waiting for IM keeps the caller from asking again at once.
    const isRefused = im.connectStatus === 'failed'
    if (isRefused && (await tryRequest('wukongRefreshToken', { noMessage: true }))) await waitForIm()
  }
}

/** Connects the account that has just signed in. Without fresh credentials, those of its sign-in serve. */
export async function connectIm() {
  if (await refreshImSession()) return
  log.warn('等待悟空IM连接超时')
  await restoreImSession()
}
