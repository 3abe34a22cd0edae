import type { Locator } from '@playwright/test'

/** The second tap comes at once, whatever the speed of the journey: meanwhile the guards against it stand still. */
export async function tapTwice(first: Locator, second: Locator, seen: () => Promise<unknown>) {
  const page = first.page()
  const place = await second.boundingBox()
  await first.click({ trial: true })
  const style = await first.evaluateHandle(({ ownerDocument }) => {
    const element = ownerDocument.createElement('style')
    element.textContent = '::after, .tap-guard { animation-play-state: paused !important }'
    return ownerDocument.head.appendChild(element)
  })
  await first.click()
  await seen()
  if (place) await page.mouse.click(place.x + place.width / 2, place.y + place.height / 2)
  await style.evaluate((element) => element.remove())
}

/** For somebody who taps one place on and on, until after a layer has covered it. Each tap ends the guard that it meets. */
export const keepTapping = (element: Locator) =>
  element.evaluate(async (target) => {
    const page = target.ownerDocument
    const { x, y, width, height } = target.getBoundingClientRect()
    const findHit = () => page.elementFromPoint(x + width / 2, y + height / 2)
    const pause = () => new Promise((resolve) => setTimeout(resolve))

    // However slow the machine, no guard ends by itself.
    const style = page.head.appendChild(page.createElement('style'))
    style.textContent = '.mask__tap-guard { animation-duration: 1000s !important }'
    while (target.contains(findHit())) await pause()
    for (let tap = 0; tap < 3; tap++) {
      const hit = findHit()
      hit?.dispatchEvent(new MouseEvent('click', { bubbles: true }))
      hit?.getAnimations().forEach((guard) => guard.finish())
      await pause()
    }
    style.remove()
  })
