import { expect, type Page } from '@playwright/test'
import { App } from './App'

export const desktop = { viewport: { width: 1280, height: 800 }, isMobile: false, hasTouch: false }

/** The stand-in console at a seat, with the page in its frame, driven as a doctor would. */
export class AgentDesk {
  constructor(
    readonly page: Page,
    readonly origin: string,
  ) {}

  /** The console in another window of the same browser as this app. */
  static async beside(app: App) {
    const page = await app.page.context().newPage()
    await page.setViewportSize(desktop.viewport)
    return new AgentDesk(page, app.origin)
  }

  get frame() {
    return this.page.frameLocator('iframe')
  }

  /** The cards and echoes of the open chat. */
  get messages() {
    return this.page.getByRole('log')
  }

  get echoes() {
    return this.messages.locator('.echo span')
  }

  /** Opens the newest waiting chat of this name, and then the page behind its card's tag. */
  async take(chat: string, tag: string, seat = '8001') {
    await this.page.goto(`${this.origin}/web-chat/console?seat=${seat}`)
    await this.turnTo(chat, tag)
  }

  /** The same from another chat, whose page is still open. */
  async turnTo(chat: string, tag: string) {
    await this.page.getByRole('link', { name: chat }).first().click()
    await this.page.locator('#chats [aria-current]').filter({ hasText: chat }).waitFor()
    await this.messages.getByRole('link', { name: tag }).click()
  }

  button(name: string | RegExp) {
    return this.frame.getByRole('button', { name, exact: true })
  }

  field(name: string) {
    return this.frame.getByLabel(name, { exact: true }).and(this.frame.locator('input, textarea'))
  }

  tap(name: string | RegExp) {
    return this.button(name).click()
  }

  tab(name: string) {
    return this.frame.getByRole('tab', { name, exact: true }).click()
  }

  async sees(...texts: (string | RegExp)[]) {
    for (const text of texts) await expect(this.frame.getByText(text).filter({ visible: true }).first()).toBeVisible()
  }

  seesToast(text: string) {
    return new App(this.page, this.origin).seesToast(text)
  }

  async answerModal(text: string, button = '确定') {
    await this.frame.locator('uni-modal').filter({ hasText: text }).getByText(button, { exact: true }).click()
  }

  /** Opens the sheet of a prescription request once its patient has been read. */
  async openSheet(chat: string) {
    await this.take(chat, '开处方')
    await this.sees(/已选：|用户未填写相关信息/)
    await this.tab('处方信息')
  }

  async fillSheet(dosage = '每日一次，每次一片。晨起服用。', advice = '低盐饮食，两周后复诊。') {
    for (const field of await this.field('用法用量').all()) await field.fill(dosage)
    await this.field('医嘱').fill(advice)
  }

  /** From now on the server carries out such requests, but its answers get lost. */
  async loseAnswers(method: 'POST' | 'PUT', address: string) {
    await this.page.route(address, async (route) => {
      if (route.request().method() !== method) return route.fallback()
      // Only the browser knows the console's host name.
      await route.fetch({ url: route.request().url().replace('workbench.', '') })
      await route.abort()
    })
  }

  async prescribe() {
    await this.tap('开方')
    await this.answerModal('是否确认开处方？')
  }
}
