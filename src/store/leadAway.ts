import { confirm } from '@/platform/feedback'
import { useVoiceCallStore } from './voiceCall'

const HANG_UP_QUESTION = {
  title: '提示',
  content: '当前正在通话中，是否挂断并退出？',
  confirmText: '挂断并退出',
  cancelText: '继续通话',
}

const LOSE_INPUT_QUESTION = {
  title: '提示',
  content: '离开后，正在填写的内容会丢失，是否离开？',
  confirmText: '离开',
  cancelText: '继续填写',
}

/** Asks the user whether to end what is running, ends it, and resolves with whether it has ended. */
type AskToEnd = () => Promise<boolean>

const running = new Set<AskToEnd>()
let question: Promise<boolean> | undefined

/** For a page that runs something which its closing would end, such as a live. Call the result once that is over. */
export function holdUser(askToEnd: AskToEnd) {
  running.add(askToEnd)
  return () => void running.delete(askToEnd)
}

const isCalling = () => useVoiceCallStore().isCallOpen

/** A live or a call is running. For what can wait until it is over. */
export const isUserHeld = () => running.size > 0 || isCalling()

const controls = new Set<() => boolean>()

/** For `useUserInput`. Call the result once the control has gone. */
export function holdInput(isFilled: () => boolean) {
  controls.add(isFilled)
  return () => void controls.delete(isFilled)
}

/** An open form holds what the user has filled in. */
export const holdsInput = () => [...controls].some((isFilled) => isFilled())

export const askToHangUp = () => confirm(HANG_UP_QUESTION)

async function askToEndAll() {
  if (holdsInput() && !(await confirm(LOSE_INPUT_QUESTION))) return false
  for (const askToEnd of running) if (!(await askToEnd())) return false
  return !isCalling() || askToHangUp()
}

/**
 * Whether an event from outside, such as a followed link or a tapped notification, may close the open pages. Each asks this
 * before it relaunches or goes back. Several share one question.
 */
export function mayLeadAway() {
  question ??= askToEndAll().finally(() => (question = undefined))
  return question
}
