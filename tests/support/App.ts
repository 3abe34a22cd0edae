import { expect, type Page } from '@playwright/test'
import type { Os } from '@/platform/device/system'
import type { StorageKey } from '@/platform/storageKeys'
import { decodeValue, encodeValue, splitAddress, withQuery, type Query } from '@/utils/url'
import type { Account } from '../../sandbox/seed/account/users'
import { watchTraffic } from './quiet'

export interface OpenOptions {
  /** Signed out when left out. */
  as?: Account
  query?: Query
  os?: Os
  /** Further values in the phone's storage. */
  storage?: Partial<Record<StorageKey, unknown>>
}

/** Runs in the page. A wheel event moves a wheel by one item, and there it stays at either end. */
async function turnWheel(wheel: Element, wanted: string) {
  const names = [...wheel.querySelectorAll('.uni-picker-item')].map((item) => item.textContent ?? '')
  const at = names.findIndex((name) => name === wanted || name.replace(/[年月日]$/, '') === wanted)
  if (at < 0) throw new Error(`The picker has no "${wanted}", only ${names.join(', ')}`)
  const turn = (deltaY: number) => wheel.firstElementChild?.dispatchEvent(new WheelEvent('wheel', { deltaY }))
  names.forEach(() => turn(-100))
  for (let step = 0; step < at; step++) turn(100)
}

/** One phone with the app on it, driven as a user would. */
export class App {
  /** Waits until no request is on its way, for a step that depends on an answer of which nothing on screen tells. */
  readonly quiet: ReturnType<typeof watchTraffic>

  constructor(
    readonly page: Page,
    readonly origin: string,
  ) {
    this.quiet = watchTraffic(page)
  }

  /** Starts the app afresh on a page, such as "/pages/mine/index". */
  async open(path: string, { as, query = {}, os, storage }: OpenOptions = {}) {
    // The web runtime decodes an address twice: once in its router and once for the page.
    const [route, pairs] = withQuery(path, query).split('?')
    const to = pairs ? `${route}?${pairs.replaceAll('%', encodeValue('%'))}` : route
    await this.page.goto(withQuery(`${this.origin}/sandbox/enter`, { as, to, os, storage }), { waitUntil: 'commit' })
    await this.page.locator('uni-page').waitFor({ state: 'attached' })
  }

  button(name: string | RegExp) {
    return this.page.getByRole('button', { name, exact: true })
  }

  text(text: string | RegExp) {
    return this.page.getByText(text).filter({ visible: true }).first()
  }

  tap(name: string | RegExp) {
    return this.button(name).click()
  }

  /** Types into the field with this label. */
  async fill(label: string, value: string) {
    const field = this.page.getByLabel(label, { exact: true })
    await field
      .locator('input, textarea')
      .or(field.and(this.page.locator('input, textarea')))
      .first()
      .fill(value)
  }

  async sees(...texts: (string | RegExp)[]) {
    for (const text of texts) await expect(this.text(text)).toBeVisible()
  }

  /** Waits for a toast; one that has come and gone since the last call counts too. */
  async seesToast(text: string) {
    const takeToast = () =>
      this.page.evaluate((wanted) => {
        const at = window.shownToasts.findIndex((shown) => shown.includes(wanted))
        return at < 0 ? `only ${JSON.stringify(window.shownToasts)}` : window.shownToasts.splice(0, at + 1) && wanted
      }, text)
    await expect.poll(takeToast).toBe(text)
  }

  /** Waits for a modal, the system's or the page's own, that holds `text`, and taps one of its buttons. */
  async answerModal(text: string, button = '确定') {
    const modal = this.page.locator('uni-modal, [role=dialog], [role=alertdialog]').filter({ hasText: text })
    await modal.locator('.uni-modal__btn, [role=button]').getByText(button, { exact: true }).click()
  }

  async chooseAction(item: string) {
    await this.page.locator('uni-actionsheet').getByText(item, { exact: true }).click()
  }

  /** Chooses an option of the `ChoiceField` with this label. */
  choose(label: string, option: string) {
    return this.usePicker(label, [option])
  }

  /** Sets the `DateField` with this label to "2025-03-01", "2025-03" or "09:30". */
  pickDate(label: string, value: string) {
    return this.usePicker(label, value.split(/[-:]/))
  }

  /** Turns each wheel of a field's picker to its item and confirms. */
  private async usePicker(label: string, items: string[]) {
    await this.page
      .getByRole('button', { name: new RegExp(`^${label}：`) })
      .first()
      .click()
    const picker = this.page.locator('uni-app > .uni-picker-container')
    await picker.locator('.uni-picker-toggle').waitFor()
    for (const [index, item] of items.entries()) {
      await picker.locator('uni-picker-view-column').nth(index).evaluate(turnWheel, item)
    }
    await picker.locator('.uni-picker-action-confirm').click()
    await picker.waitFor({ state: 'detached' })
  }

  /** Answers the stand-in for a service of the phone; `value` is chosen or typed first. */
  async answerDevice(title: string, outcome: '成功' | '取消' | '失败' = '成功', value?: string) {
    const sheet = this.page.getByRole('dialog', { name: `模拟手机：${title}` })
    await sheet.waitFor()
    if (value !== undefined) {
      const choice = sheet.getByRole('combobox')
      await ((await choice.count()) ? choice.selectOption(value) : sheet.getByRole('textbox').fill(value))
    }
    await sheet.getByRole('button', { name: outcome }).click()
  }

  /** The page on top, with its query as the page reads it. */
  get route() {
    const { path, query } = splitAddress(new URL(this.page.url()).hash.slice(1))
    const decoded = Object.entries(query).map(([key, value]) => [key, decodeValue(value)])
    return {
      path: path === '/' ? '/pages/index/index' : path,
      query: Object.fromEntries(decoded) as Record<string, string>,
    }
  }

  async isAt(path: string, query: Record<string, unknown> = {}) {
    await expect.poll(() => this.route).toMatchObject({ path, query })
  }

  async back() {
    await this.page.evaluate(() => history.back())
  }

  /** The phone's back key, which the arrow in the title bar stands for. `back` is the browser's own. */
  async pressBack() {
    await this.page.evaluate(() => window.phoneOwner.pressBack())
  }

  /** Sends the app to the background: the hide hooks of the app and of the page on top run. */
  async leave() {
    await this.page.evaluate(() => window.phoneOwner.leaveApp())
  }

  /** Brings the app back to the front. Like the three below, it first leaves the app if that is still in front. */
  async comeBack() {
    await this.page.evaluate(() => window.phoneOwner.returnToApp())
  }

  async openLink(link: string) {
    await this.page.evaluate((given) => window.phoneOwner.openLink(given), link)
  }

  async comeBackWithClipboard(text: string) {
    await this.page.evaluate((given) => window.phoneOwner.returnWithClipboard(given), text)
  }

  async tapNotification(payload: unknown) {
    await this.page.evaluate((given) => window.phoneOwner.tapNotification(given), payload)
  }

  stored(key: StorageKey): Promise<unknown> {
    return this.page.evaluate((name) => {
      const text = localStorage.getItem(name)
      return text?.startsWith('{"type":') ? JSON.parse(text).data : (text ?? undefined)
    }, key)
  }

  /** Scrolls the page, and every scrolling area on it, to the end. */
  async scrollToEnd() {
    await this.page.evaluate(() => {
      for (const area of document.querySelectorAll('html, .uni-scroll-view')) area.scrollTop = area.scrollHeight
    })
  }
}
