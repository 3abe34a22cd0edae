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
