import type { OauthService } from '@/platform/device/oauth'
import { handOver } from './sheet'
import { system } from './system'

const PROVIDERS = { android: ['weixin'], ios: ['weixin', 'apple'], harmony: ['weixin', 'huawei'], web: [] }

/** The sandbox's server takes the name of a demo account as the authorization code. */
export function authorizeAs(name: string, title: string, label: string) {
  const options = ['customer', 'newcomer', 'wechatOnly', 'manager', 'service', 'admin']
  return handOver(name, title, {}, { field: { label, options } })
}

export const oauth: OauthService = {
  providers: async () => PROVIDERS[system.os()],
  osVersion: () => '17.2',
  authorizeWithApple: () => authorizeAs('oauth.authorizeWithApple', 'Apple 授权', 'Apple 账号'),
  authorizeWithHuawei: () => authorizeAs('oauth.authorizeWithHuawei', '华为授权', '华为账号'),
}
