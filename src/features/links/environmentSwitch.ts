import { getEnvSystemId, type EnvId } from '@/common/environments'
import { endSession } from '@/common/session'
import { hideLoading, showLoading } from '@/platform/feedback'
import { storage } from '@/platform/storage'

/** Runs the action in the environment that a link names. A session does not carry over to another one. */
export async function runWithEnvSwitchIfMismatch<T>(env: EnvId | undefined, action: () => Promise<T>): Promise<T> {
  if (!env || env === getEnvSystemId()) return action()

  // The page underneath still shows the account that is being signed out, so it takes no taps meanwhile.
  showLoading()
  try {
    await endSession()
    storage.set('env_systeam', env)
    return await action()
  } finally {
    hideLoading()
  }
}
