import type { EnvId } from '@/common/environments'
import { apiRequest } from '@/common/request'
import { storage } from '@/platform/storage'
import { withLeadingSlash } from '@/utils/url'
import { runWithEnvSwitchIfMismatch } from './environmentSwitch'
import { goto, reportMissingTarget } from './funnel'
import { parseSceneValue, planScene, rememberScene, SCENE_KEYS } from './scenePlan'

/** Opens the page that a scene code from outside the app stands for. Rejects when the server does not resolve it. */
export async function openSceneCode(code: string, env?: EnvId) {
  // All environments share the codes, so a code that leads nowhere costs nobody the session.
  const { data } = await apiRequest('QrCodeGet', { id: code })
  if (typeof data !== 'string' || !data.trim()) return reportMissingTarget()
  const address = withLeadingSlash(data.trim())
  const { remember } = planScene(code, parseSceneValue(address))
  await runWithEnvSwitchIfMismatch(env, () => {
    storage.remove(...SCENE_KEYS)
    rememberScene({ live_scene: code, ...remember })
    goto(address)
  })
}
