import { getEnvSystemId, type EnvId } from '@/common/environments'
import { leaveSession } from '@/common/session'
import { hideLoading, showLoading } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { whenPagesClosed } from './funnel'

/** Runs the action in the environment that a link names. A session does not carry over to another one. */
export async function runWithEnvSwitchIfMismatch<T>(env: EnvId | undefined, action: () => Promise<T>): Promise<T> {
  if (!env || env === getEnvSystemId()) return action()

  // The page underneath still shows the account that is being signed out, so it takes no taps meanwhile.
  showLoading()
  return leaveSession(() => {
    storage.set('env_systeam', env)
    return action().finally(whenPagesClosed)
  }).finally(hideLoading)
}
