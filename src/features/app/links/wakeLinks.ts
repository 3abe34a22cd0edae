import { device } from '@/platform/device'
import type { WakeArguments } from '@/platform/device/runtime'
import { mayLeadAway } from '@/store/leadAway'
import { createLogger } from '@/utils/logger'
import { goto } from './funnel'
import { openSceneCode } from './sceneCode'
import { parseLaunchArguments, parseWakeUrl, type WakeTarget } from './wakeTarget'

const REPEAT_WINDOW_MS = 1500

/** Alipay opens this only to bring the app back to the front; it leads nowhere. */
export const ALIPAY_RETURN_LINK = 'cjapp://pages/redpacketRecharge/index'

const log = createLogger('App唤起')

// The system reports the same arguments at every show until something opens the app anew.
let lastLaunchArguments = ''
let lastAppLink = ''
// One tap may arrive twice, as launch arguments and as an app link.
let lastTarget: WakeTarget | undefined
let lastWakeAt = 0
let tapped = false

/** The next check follows the last link again if the arguments are still those of that link. */
export const noteLinkTap = () => void (tapped = true)

function readWakeArgs(): WakeArguments {
  const { launchArguments, appLink } = device.runtime.wakeArguments()
  return { launchArguments: launchArguments.trim(), appLink: appLink.trim() }
}

function resolveWakeTarget({ launchArguments, appLink }: WakeArguments) {
  const launched = launchArguments === lastLaunchArguments ? undefined : parseLaunchArguments(launchArguments)
  return launched ?? (appLink === lastAppLink ? undefined : parseWakeUrl(appLink))
}

/** Tells a second tap on a link from a mere return, which brings the same arguments. */
function wasTappedAgain({ launchArguments, appLink }: WakeArguments) {
  const again = tapped && launchArguments === lastLaunchArguments && appLink === lastAppLink
  tapped = false
  return again
}

function rememberWakeArgs({ launchArguments, appLink }: WakeArguments) {
  lastLaunchArguments = launchArguments || lastLaunchArguments
  lastAppLink = appLink || lastAppLink
}

/**
 * Follows the link through which the app was opened, and resolves with whether there was one that could be taken.
 * `onTake` runs just before it is followed. Never rejects.
 */
export async function processAppWakeLinks(onTake?: () => void): Promise<boolean> {
  try {
    const args = readWakeArgs()
    const repeated = wasTappedAgain(args) ? lastTarget : undefined
    if (args.launchArguments.startsWith(ALIPAY_RETURN_LINK)) {
      lastLaunchArguments = args.launchArguments
      lastTarget = undefined
    }
    const target = repeated ?? resolveWakeTarget(args)
    if (!target) return false

    // Remember the arguments even of a duplicate, or the next show would take them for new and follow them.
    rememberWakeArgs(args)
    if (target.signature === lastTarget?.signature && Date.now() - lastWakeAt < REPEAT_WINDOW_MS) return true
    lastTarget = target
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
