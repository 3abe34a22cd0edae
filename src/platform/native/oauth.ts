/*
 * Signs in through the system's own accounts and hands back the authorization code. Both providers
 * go through `login`, but Apple's path first tries to sign out, for a second at most. An answer
 * without a code gives an empty text, while a failed login rejects.
 */
import { ignore, sleep } from '@/utils/async'
import { callUni } from '../callUni'
import type { OauthService } from '../device/oauth'

const SIGN_OUT_WAIT_MS = 1000

const login = (provider: 'apple' | 'huawei') =>
  callUni<UniApp.LoginRes>((callbacks) => uni.login({ provider, ...callbacks }))

async function signOutOfApple() {
  // Rejects when the services can't be listed, and does nothing when Apple is not among them; the
  // caller ignores the rejection.
  const services = await callUni<PlusOauthAuthService[]>(({ success, fail }) => plus.oauth.getServices(success, fail))
  const apple = services.find(({ id }) => id === 'apple')
  if (apple) await callUni(({ success, fail }) => apple.logout(success, fail))
}

export const oauth: OauthService = {
  async providers() {
    const { provider } = await callUni<UniApp.GetProviderRes>((callbacks) =>
      uni.getProvider({ service: 'oauth', ...callbacks }),
    )
    return provider.map(String)
  },

  osVersion: () => uni.getSystemInfoSync().system ?? '',

  async authorizeWithApple() {
    // Sign out first, or Apple would return the used code of the remembered authorization. It may never answer that.
    await Promise.race([signOutOfApple().catch(ignore), sleep(SIGN_OUT_WAIT_MS)])
    return (await login('apple')).appleInfo?.authorizationCode ?? ''
  },

  authorizeWithHuawei: async () => (await login('huawei')).code ?? '',
}
