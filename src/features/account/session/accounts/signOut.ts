import { tryRequest } from '@/common/request'
import { leaveSession, PUSH_SETTINGS, watchSession, whileLeaving } from '@/common/session'
import { offAll } from '@/platform/events'
import { confirm } from '@/platform/feedback'
import { LOGIN_PATH, reLaunch } from '@/platform/navigation'
import { withLoading } from '@/platform/withLoading'

/** Signs out whatever the server answers, unless another sign-out has been faster: somebody may have signed in since. */
export async function signOut() {
  const hasEnded = watchSession()
  // The server revokes the token before it answers, and from then on refuses the calls that are still on their way.
  await whileLeaving(() => withLoading(() => tryRequest('userLogout', { noMessage: true })))
  if (hasEnded()) return
  offAll('loginUpdata')
  await leaveSession(() => reLaunch(LOGIN_PATH), { keep: PUSH_SETTINGS })
}

export async function askToSignOut() {
  if (await confirm({ title: '提示', content: '确定要退出登录吗？' })) await signOut()
}
