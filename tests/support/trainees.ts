import type { App } from './App'

const FILES = '/pages/live/files'
export const TRAINEE_LIST = `${FILES}/studentList/index`
export const SUB_PAGES = `${FILES}/studentList/sub_pages`

export const cardOf = (app: App, text: string) => app.page.getByRole('listitem').filter({ hasText: text }).first()

export const tick = (app: App, name: string) => app.page.getByRole('checkbox', { name }).last().click()

/** Taps a button of the sheet or dialog on top. */
export const tapInDialog = (app: App, name: string) =>
  app.page.getByRole('dialog').last().getByRole('button', { name, exact: true }).click()

/** Chooses an entry of the "更多" menu on a card of the trainee list. */
export async function chooseFromMenu(app: App, trainee: string, entry: string) {
  await cardOf(app, trainee).getByRole('button', { name: '更多' }).click()
  await app.tap(entry)
}

export async function switchPharmacy(app: App, name: RegExp) {
  await app.tap(/^药店：/)
  await app.page.getByRole('radio', { name }).click()
  await app.tap('确认选择')
  await app.button(new RegExp(`^药店：.*${name.source}`)).waitFor()
}
