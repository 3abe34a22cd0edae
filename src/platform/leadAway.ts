import { confirm } from './feedback'
import { topPage } from './navigation'

const LOSE_INPUT_QUESTION = {
  title: '提示',
  content: '离开后，正在填写的内容会丢失，是否离开？',
  confirmText: '离开',
  cancelText: '继续填写',
}

/** Asks the user whether to end what is running, ends it, and resolves with whether it has ended. */
type AskToEnd = () => Promise<boolean>

const running = new Map<AskToEnd, () => boolean>()
let question: Promise<boolean> | undefined

/** For what its page's closing would end, such as a live, as long as `isRunning`. Call the result once that is over. */
export function holdUser(askToEnd: AskToEnd, isRunning = () => true) {
  running.set(askToEnd, isRunning)
  return () => void running.delete(askToEnd)
}

/** A live or a call is running. For what can wait until it is over. */
export const isUserHeld = () => [...running.values()].some((isRunning) => isRunning())

/** The controls that the user has filled in and not sent yet, each with the page on which that was. */
const unsent = new Map<() => boolean, unknown>()

/** For a control: `note` each input, and `forget` it once the control has gone. `isFilled` tells whether anything would be lost. */
export const trackInput = (isFilled: () => boolean) => ({
  note: () => void unsent.set(isFilled, topPage()),
  forget: () => void unsent.delete(isFilled),
})

/** A form has been sent, so its page may close without a question. */
export function forgetInput(page = topPage()) {
  for (const [isFilled, filledOn] of unsent) if (filledOn === page) unsent.delete(isFilled)
}

/** An open form holds what the user has filled in. */
export const holdsInput = () => [...unsent.keys()].some((isFilled) => isFilled())

async function askToEndAll() {
  if (holdsInput() && !(await confirm(LOSE_INPUT_QUESTION))) return false
  for (const [askToEnd, isRunning] of running) if (isRunning() && !(await askToEnd())) return false
  return true
}

/**
 * Whether an event from outside, such as a followed link or a tapped notification, may close the open pages. Each asks this
 * before it relaunches or goes back. Several share one question.
 */
export function mayLeadAway() {
  question ??= askToEndAll().finally(() => (question = undefined))
  return question
}
