import type { Locator } from '@playwright/test'

/** Types as a phone's keyboard does: the text stays under composition until the next word begins or the field is left. */
export async function compose(field: Locator, text: string) {
  await field.click()
  const page = field.page()
  const keyboard = await page.context().newCDPSession(page)
  await keyboard.send('Input.imeSetComposition', { text, selectionStart: text.length, selectionEnd: text.length })
}
