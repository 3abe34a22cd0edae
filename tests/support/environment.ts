import type { App } from './App'

/** Answers the open environment picker. */
export async function pickEnvironment(app: App, name: '1号' | '2号') {
  await app.page.getByRole('radio', { name }).click()
  await app.tap('确认')
}
