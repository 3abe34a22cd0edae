import { usePageHide, usePageShow } from '@/composables/usePageShow'

/** Returns a function that waits until the page is on screen, which it may be already. */
export function useOnScreen() {
  const waiting: (() => void)[] = []
  let hidden = false

  usePageHide(() => (hidden = true))
  usePageShow(() => {
    hidden = false
    waiting.splice(0).forEach((resume) => resume())
  })

  return () => new Promise<void>((resume) => (hidden ? waiting.push(resume) : resume()))
}
