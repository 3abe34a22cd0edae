/*
 * Lists the sign-in providers of the posed system and plays their authorization with a sheet,
 * whose chosen account becomes the result.
 */
import type { OauthService } from '@/platform/device/oauth'
import { handOver } from './sheet'
import { system } from './system'

const PROVIDERS = { android: ['weixin'], ios: ['weixin', 'apple'], harmony: ['weixin', 'huawei'], web: [] }

/**
 * The keys are what `handOver` resolves with, so picking “陈晓岚（经理）” yields `manager`; the texts are
 * only shown in the list.
 */
const PEOPLE = {
  customer: '李秀英（老顾客）',
  newcomer: '王建国（新顾客）',
  wechatOnly: '山间清风（没有手机号的顾客）',
  manager: '陈晓岚（经理）',
  service: '周小禾（客服）',
  admin: '赵明远（药店管理员）',
}

/** The sandbox's server takes the name of a demo account as the authorization code. */
export function authorizeAs(name: string, title: string, label: string) {
  return handOver(name, {}, { title, says: '选择要授权给栖禾健康的账号。', field: { label, options: PEOPLE } })
}

export const oauth: OauthService = {
  providers: async () => PROVIDERS[system.os()],
  osVersion: () => '17.2',
  authorizeWithApple: () => authorizeAs('oauth.authorizeWithApple', 'Apple 授权', 'Apple 账号'),
  authorizeWithHuawei: () => authorizeAs('oauth.authorizeWithHuawei', '华为授权', '华为账号'),
}
