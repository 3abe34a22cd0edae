import { getEnvSystemId, type EnvId } from '@/common/environments'
import { leaveSession } from '@/common/session'
import { hideLoading, showLoading } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { whenPagesClosed } from './funnel'

/** Opens a link's page in the environment that the link names. A session does not carry over to another one. */
export async function runWithEnvSwitchIfMismatch(env: EnvId | undefined, open: () => void) {
  if (!env || env === getEnvSystemId()) return open()

  // The page underneath still shows the account that is being signed out, so it takes no taps meanwhile.
  showLoading()
  await leaveSession(() => {
    storage.set('env_systeam', env)
    open()
    return whenPagesClosed()
  }).finally(hideLoading)
}
