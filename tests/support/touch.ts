import type { Locator } from '@playwright/test'

/** Holds a finger on the target, moves it by `dx` and `dy`, and gives the function that lifts it. */
export async function touch(target: Locator, dx = 0, dy = 0) {
  // A dialog that fades away still covers the page, on a busy machine even once the next page is there.
  await target.hover({ trial: true })
  const { x, y, width, height } = await target.evaluate(async (element) => {
    // What has just opened takes no touches at first.
    const guards = document.getAnimations().filter((animation) => /tap-guard/.test(Object(animation).animationName))
    await Promise.allSettled(guards.map(({ finished }) => finished))
    return element.getBoundingClientRect().toJSON()
  })
  const session = await target.page().context().newCDPSession(target.page())
  const at = (share: number) => [{ x: x + width / 2 + dx * share, y: y + height / 2 + dy * share }]
  await session.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: at(0) })
  for (const share of dx || dy ? [0.2, 0.4, 0.6, 0.8, 1] : []) {
    await session.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: at(share) })
  }
  return () => session.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}
