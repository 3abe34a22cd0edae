import { isIosDevice, isLoginDisplayAllowed, setLoginDisplayIos } from '@/platform/system'
import { tryRequest } from './request'

/**
 * On iOS, asks the server whether customer sign-in may show, and remembers its answer. Elsewhere it always may. Resolves
 * with undefined when no answer comes.
 */
export async function syncLoginDisplay() {
  if (!isIosDevice()) return true
  const answer = await tryRequest('loginDisplay', { noMessageFor: ['refused', 'dropped'] })
  if (!answer) return undefined
  setLoginDisplayIos(answer.data?.display)
  return isLoginDisplayAllowed()
}
