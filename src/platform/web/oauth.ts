/*
 * Lists no sign-in providers and gives an empty system version; both authorizations reject as
 * `unavailable`.
 */
import type { OauthService } from '../device/oauth'
import { unavailable } from './unavailable'

export const oauth: OauthService = {
  providers: async () => [],
  osVersion: () => '',
  authorizeWithApple: unavailable('苹果登录'),
  authorizeWithHuawei: unavailable('华为登录'),
}
