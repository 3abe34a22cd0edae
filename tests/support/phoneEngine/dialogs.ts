/*
 * Keeps the open dialogs and the current notice in the shared screen state and asks for a redraw
 * after each change. A question waits as a promise, its resolver kept under the dialog's id, until
 * a tap or the back key answers that id. The calls in `nativeUI` go the same way and hand the
 * answer to their callback.
 */
import type { Dialog, ScreenState } from './screen'
import { inert } from './inert'

type Answer = { index: number; value?: string }

/** The system's dialogs and toasts. */
export function createDialogs(state: ScreenState, redraw: () => void, later: (task: () => void, ms: number) => void) {
  const waiting = new Map<string, (answer: Answer) => void>()
  /** What toasts and loading overlays have said so far. */
  const notices: string[] = []
  let count = 0

  /** Resolves with the index of the button that is tapped, and with what the dialog's field holds. */
  function ask(dialog: Omit<Dialog, 'id'>) {
    const id = `dialog${++count}`
    state.dialogs.push({ id, ...dialog })
    redraw()
    return new Promise<Answer>((resolve) => waiting.set(id, resolve))
  }

  function answer(id: string, given: Answer) {
    // The dialog leaves the state before its promise settles, so whoever waited for it can open
    // the next one at once. A second answer to the same id changes nothing, as a promise settles
    // only once.
    state.dialogs = state.dialogs.filter((dialog) => dialog.id !== id)
    redraw()
    waiting.get(id)?.(given)
  }

  function say(text?: string) {
    if (text) notices.push(text)
    // Without text this clears the notice on the screen, while `notices` keeps what was said.
    state.notice = text
    redraw()
  }

  const hide = () => say()

  const nativeUI = inert({
    toast(text: string) {
      say(text)
      // Hides the notice only while it still shows this text, so the timer of an older toast
      // leaves a different, newer message alone.
      later(() => state.notice === text && hide(), 2000)
    },
    closeToast: hide,
    showWaiting(text: string) {
      say(text)
      return { close: hide }
    },
    closeWaiting: hide,
    confirm: (text: string, done: (answer: Answer) => void, title: string, buttons: string[]) =>
      void ask({ title, text, buttons }).then(done),
    prompt: (text: string, done: (answer: Answer) => void, title: string, _tip: string, buttons: string[]) =>
      void ask({ title, text, buttons, value: '' }).then(done),
    previewImage: (urls: string[]) => void ask({ title: '图片', text: urls.join('\n'), buttons: ['关闭'] }),
    actionSheet(
      { title, cancel, buttons }: { title: string; cancel: string; buttons: { title: string }[] },
      done: (answer: Answer) => void,
    ) {
      // Cancel comes first, so it answers 0 and the given buttons count from 1: the second of them
      // answers 2.
      void ask({ title, buttons: [cancel, ...buttons.map((button) => button.title)] }).then(done)
    },
  })

  /** The back key closes the uppermost dialog unanswered. */
  function dismiss() {
    const dialog = state.dialogs.at(-1)
    // -1 is the index of no button, so a caller can tell the back key from a tap.
    if (dialog) answer(dialog.id, { index: -1 })
    return Boolean(dialog)
  }

  return { ask, answer, dismiss, notices, nativeUI }
}
