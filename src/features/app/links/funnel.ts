import { endSession, PHONE_KEYS } from '@/common/session'
import { toast } from '@/platform/feedback'
import {
  goBack,
  goBackOrHome,
  HOME_PATH,
  isPathOnTop,
  openAddress,
  reLaunch,
  type NavigationMethod,
} from '@/platform/navigation'
import { storage } from '@/platform/storage'
import { holdsInput, isUserHeld, mayLeadAway } from '@/platform/leadAway'
import { sleep } from '@/utils/async'
import { splitAddress } from '@/utils/url'
import { SCENE_KEYS } from './scenePlan'

// Every link from outside ends here. Its target is parked and a neutral page opens it, so that it is loaded afresh
// even when the same page is open already.

const FUNNEL_PATH = '/pages/index/gotoLoading'
const GATHER_MS = 200
const SETTLE_MS = 100
const READ_TOAST_MS = 400

let gotoRelaunchPending: Promise<void> | undefined

/** Of several calls in quick succession, the last wins. */
export function goto(path: string) {
  if (!path.trim()) return
  storage.set('clipboard_goto_pending', path.trim())
  gotoRelaunchPending ??= relaunchFunnel()
}

/** Resolves when the pages that a `goto` leads away from have closed. */
export const whenPagesClosed = () => Promise.resolve(gotoRelaunchPending)

async function relaunchFunnel() {
  await sleep(GATHER_MS)
  // A phone drops the first while another page is opening.
  if (!(await reLaunch(FUNNEL_PATH))) await reLaunch(FUNNEL_PATH)
  gotoRelaunchPending = undefined
}

/** A link that leads nowhere closes only the funnel page. Whatever else the user has open stays. */
export async function reportMissingTarget(leave: () => Promise<unknown> = () => reLaunch(HOME_PATH)) {
  toast('缺少跳转地址')
  if (!isPathOnTop(FUNNEL_PATH)) return
  await sleep(READ_TOAST_MS)
  await leave()
}

/**
 * Ends a session that has expired, and tells whether there was one. The first signed call would end it too, but lead to
 * the login page and from there home. A live, a call and a half-filled form outlive their session.
 */
export function endExpiredSession() {
  const hasExpired = Number(storage.get('AuthorizationExpiry')) < Date.now() && !isUserHeld() && !holdsInput()
  // No `leaveSession`: on a phone a new page sends its first calls while it opens. If it does not ask a guest to sign in,
  // their refusal must lead to the login page.
  if (hasExpired) void endSession({ keep: [...PHONE_KEYS, ...SCENE_KEYS] })
  return hasExpired
}

/** Opens the page that a link names. Of an expired session nothing stays beneath it. */
export const openLinkedPage = (address: string, method?: NavigationMethod) =>
  openAddress(address, endExpiredSession() ? 'reLaunch' : method)

/**
 * For a page that only leads on, with a step that closes the pages beneath it too. If the user stays with one of them, only
 * this page closes.
 */
export const leadAway = async (step: () => Promise<boolean>) => ((await mayLeadAway()) ? step() : goBack())

/** Run by the funnel page: opens the target that `goto` has stored. */
export async function openPendingTarget() {
  const target = storage.take('clipboard_goto_pending')?.trim()
  if (!target) return reportMissingTarget(goBackOrHome)
  await sleep(SETTLE_MS)
  const opened = splitAddress(target).path !== FUNNEL_PATH && (await openLinkedPage(target, 'reLaunch'))
  if (!opened) await reportMissingTarget()
}
