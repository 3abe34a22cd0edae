import { getEnvSystemId, type EnvId } from '@/common/environments'
import { leaveSession } from '@/common/session'
import { storage } from '@/platform/storage'
import { withLoading } from '@/platform/withLoading'
import { mayLeadAway } from '@/platform/leadAway'
import { whenPagesClosed } from './funnel'

/**
 * Opens a link's page in the environment that the link names. A session does not carry over to another one. Rejects when
 * the user goes on with a live or a call instead.
 */
export async function runWithEnvSwitchIfMismatch(env: EnvId | undefined, open: () => void) {
  if (!(await mayLeadAway())) throw new Error('用户留在当前页面')
  if (!env || env === getEnvSystemId()) return open()

  // The page underneath still shows the account that is being signed out, so it takes no taps meanwhile.
  await withLoading(() =>
    leaveSession(() => {
      storage.set('env_systeam', env)
      open()
      return whenPagesClosed()
    }),
  )
}
