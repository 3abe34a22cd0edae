import { noteLinkTap, processAppWakeLinks } from '@/features/app/links/wakeLinks'
import { listenForPushTaps } from '@/features/app/push/jpushClient'
import { currentRoute } from '@/platform/navigation'
import { createLogger } from '@/utils/logger'
import { createTimers } from '@/utils/timers'
import { runBackgroundSideEffects, runForegroundSideEffects } from './sideEffects'

/** The system fills in the launch arguments a moment after the show. */
const WAKE_CHECK_MS = 280
/** Gives a link time to navigate before the clipboard check may open a modal. */
const AFTER_LINK_MS = 1000
const FOREGROUND_MS = 400
const BACKGROUND_MS = 300

/** Coming back from Alipay, this page settles its payment and must not be led away. */
const RECHARGE_ROUTE = 'pages/redpacketRecharge/index'

const log = createLogger('App')
const wakeTimers = createTimers()
const foregroundTimer = createTimers()
const backgroundTimer = createTimers()

/** True until the first show and after every hide. Only a show that follows it counts as waking the app. */
let hidden = true

function scheduleForegroundSideEffects() {
  foregroundTimer.clear()
  if (!hidden) foregroundTimer.after(FOREGROUND_MS, runForegroundSideEffects)
}

async function checkWakeLinks() {
  listenForPushTaps()
  const taken = await processAppWakeLinks(foregroundTimer.clear)
  if (taken) wakeTimers.after(AFTER_LINK_MS, scheduleForegroundSideEffects)
  else scheduleForegroundSideEffects()
}

export function onAppShow(showOptions: object = {}) {
  const isWake = hidden
  hidden = false
  if (currentRoute() === RECHARGE_ROUTE) return log.info('当前是充值界面')

  if (isWake) wakeTimers.after(WAKE_CHECK_MS, checkWakeLinks)
  else scheduleForegroundSideEffects()
  log.info('App Show', showOptions)
}

/** The system may tell of a tapped link before or after the show that the tap leads to, or not at all. */
export function onLinkTap() {
  noteLinkTap()
  if (hidden || currentRoute() === RECHARGE_ROUTE) return
  wakeTimers.clear()
  wakeTimers.after(WAKE_CHECK_MS, checkWakeLinks)
}

export function onAppHide() {
  hidden = true
  wakeTimers.clear()
  foregroundTimer.clear()
  backgroundTimer.clear()
  backgroundTimer.after(BACKGROUND_MS, runBackgroundSideEffects)
  log.info('App Hide')
}
