import { tryRequest } from '@/common/request'
import { endSession } from '@/common/session'
import { offAll } from '@/platform/events'
import { confirm } from '@/platform/feedback'
import { LOGIN_PATH, reLaunch } from '@/platform/navigation'

/** They belong to the phone, not to the account. */
export const PUSH_SETTINGS = ['app_push_enabled', 'jpush_asked_after_login'] as const

/** Signs out whatever the server answers. */
export async function signOut() {
  await tryRequest('userLogout', { noMessage: true })
  void endSession({ keep: PUSH_SETTINGS })
  offAll('loginUpdata')
  await reLaunch(LOGIN_PATH)
}

export async function askToSignOut() {
  if (await confirm({ title: '提示', content: '确定要退出登录吗？' })) await signOut()
}
