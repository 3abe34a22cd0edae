import { device } from '@/platform/device'
import type { WakeArguments } from '@/platform/device/runtime'
import { mayLeadAway } from '@/platform/leadAway'
import { createLogger } from '@/utils/logger'
import { goto } from './funnel'
import { openSceneCode } from './sceneCode'
import { parseLaunchArguments, parseWakeUrl, type WakeTarget } from './wakeTarget'

const REPEAT_WINDOW_MS = 1500

const log = createLogger('App唤起')

// An app link stays the same at every show, until something opens the app anew.
let lastArgs: WakeArguments = { launchArguments: '', appLink: '' }
/** What those ask for. */
let lastTarget: WakeTarget | undefined
let tapped = false
// One tap may arrive twice, as launch arguments and as an app link.
let lastSignature = ''
let lastWakeAt = 0

/** The next check follows the last link again if the arguments are still those of that link. */
export const noteLinkTap = () => void (tapped = true)

/** What the app was opened for since the last check. A mere return brings the same arguments as a second tap on a link. */
function takeWakeTarget() {
  const { launchArguments, appLink } = device.runtime.takeWakeArguments()
  const args: WakeArguments = { launchArguments: launchArguments.trim(), appLink: appLink.trim() }
  const isLaunch = args.launchArguments !== lastArgs.launchArguments
  const isLink = args.appLink !== lastArgs.appLink
  const wasTapped = tapped
  tapped = false
  if (!isLaunch && !isLink) return wasTapped ? lastTarget : undefined

  lastArgs = args
  lastTarget =
    (isLaunch && parseLaunchArguments(args.launchArguments)) || (isLink && parseWakeUrl(args.appLink)) || undefined
  return lastTarget
}

/**
 * Follows the link through which the app was opened, and resolves with whether there was one that could be taken.
 * `onTake` runs just before it is followed. Never rejects.
 */
export async function processAppWakeLinks(onTake?: () => void): Promise<boolean> {
  try {
    const target = takeWakeTarget()
    if (!target) return false
    if (target.signature === lastSignature && Date.now() - lastWakeAt < REPEAT_WINDOW_MS) return true
    lastSignature = target.signature
    lastWakeAt = Date.now()

    onTake?.()
    if (target.kind === 'call_code') await openSceneCode(target.callCode, target.envSysteam)
    else if (await mayLeadAway()) goto(target.path)
    return true
  } catch (error) {
    log.warn('链接唤起失败', error)
    return false
  }
}
