import { expect, type Locator, type Page } from '@playwright/test'
import type { StorageKey } from '@/platform/storageKeys'
import { withQuery, type Query } from '@/utils/url'
import { sessionStorageOf } from '../../sandbox/console/enter'
import type { Account } from '../../sandbox/seed/account/users'
import { createPhoneEngine } from './phoneEngine'
import { withFullPictures } from './phoneEngine/network'
import type { PhoneOs } from './phoneEngine/nativeSide'
import { createScreen } from './phoneEngine/screen'

type Engine = Awaited<ReturnType<typeof createPhoneEngine>>

interface OpenOptions {
  /** Signed out when left out. */
  as?: Account
  query?: Query
  /** Further values in the phone's storage. */
  storage?: Partial<Record<StorageKey, unknown>>
}

const HOME = '/pages/index/index'

/** The one that shows first. */
const firstOf = (...locators: Locator[]) =>
  Promise.any(
    locators.map(async (locator) => {
      await locator.first().waitFor()
      return locator.first()
    }),
  )

/** A phone on which a built release runs, driven as a user would. */
export class PhoneApp {
  private readonly stored = new Map<string, string>()
  private running?: ReturnType<Engine['launch']>

  private constructor(
    readonly page: Page,
    private readonly origin: string,
    private readonly faults: string[],
    private readonly osName: PhoneOs,
    private readonly engine: Engine,
    private readonly display: Awaited<ReturnType<typeof createScreen>>,
  ) {}

  /** `faults` collects uncaught errors and what the app logs as one. */
  static async create(page: Page, origin: string, faults: string[], osName: PhoneOs = 'android') {
    const engine = await createPhoneEngine(osName)
    page.on('pageerror', ({ stack, message }) => faults.push(stack ?? message))
    const display = await createScreen(page, engine.release, origin)
    return new PhoneApp(page, origin, faults, osName, engine, display)
  }

  /** Starts the app afresh on a page, such as "/pages/mine/index". */
  async open(path = HOME, { as, query = {}, storage }: OpenOptions = {}) {
    this.stored.clear()
    const session = as && JSON.parse(withFullPictures(JSON.stringify(sessionStorageOf(as))))
    await this.start(withQuery(path, query), { ...session, ...storage })
  }

  /** Closes the app and opens it again by its icon. */
  restart() {
    return this.start(HOME)
  }

  private async start(address: string, storage = {}) {
    this.running?.switchOff()
    await this.display.start()
    const { origin, osName, stored, faults } = this
    this.running = this.engine.launch({ origin, address, osName, screen: this.display.screen, storage, stored, faults })
    await this.page.locator('iframe.top').waitFor()
  }

  private get app() {
    if (!this.running) throw new Error('Open the app first')
    return this.running
  }

  /** The app's page on top. What the system draws (title bar, tab bar, dialogs) is in `page`. */
  get view() {
    return this.page.frameLocator('iframe.top')
  }

  button(name: string | RegExp) {
    return this.view.getByRole('button', { name, exact: true })
  }

  text(text: string | RegExp) {
    return this.view.getByText(text).filter({ visible: true }).first()
  }

  /** Taps a button or a tab, the page's own or the system's. */
  async tap(name: string | RegExp) {
    const tab = this.view.getByRole('tab', { name, exact: true })
    await (await firstOf(this.button(name).or(tab), this.page.getByRole('button', { name, exact: true }))).click()
  }

  /** Types into the field with this label. */
  async fill(label: string, value: string) {
    const field = this.view.getByLabel(label, { exact: true })
    await field
      .locator('input, textarea')
      .or(field.and(this.view.locator('input, textarea')))
      .first()
      .fill(value)
  }

  async sees(...texts: (string | RegExp)[]) {
    for (const text of texts) await firstOf(this.text(text), this.page.getByText(text))
  }

  /** Waits for a dialog, the system's or the page's own, that holds `text`, and taps one of its buttons. */
  async answerModal(text: string, button = '确定') {
    const dialogs = [this.page, this.view].map((place) =>
      place.locator('dialog, [role=dialog], [role=alertdialog]').filter({ hasText: text }),
    )
    await (await firstOf(...dialogs)).locator('button, [role=button]').getByText(button, { exact: true }).click()
  }

  /** Waits for a toast or a loading text; one that has come and gone since the last call counts too. */
  async seesToast(text: string) {
    const { notices } = this.app
    await expect.poll(() => notices.join('\n')).toContain(text)
    notices.splice(0, notices.findIndex((notice) => notice.includes(text)) + 1)
  }

  /** Taps a button of a dialog of the system, in whose field `value` is typed or chosen first. */
  async answerSystem(title: string, button: string, value?: string) {
    const dialog = this.page.getByRole('dialog', { name: title })
    await dialog.waitFor()
    const choice = dialog.getByRole('combobox')
    if (value !== undefined && (await choice.count())) await choice.selectOption(value)
    else if (value !== undefined) await dialog.getByRole('textbox').fill(value)
    await dialog.getByRole('button', { name: button, exact: true }).click()
  }

  /** Answers another app or service of the phone, such as "微信支付". */
  answerDevice(title: string, outcome: '成功' | '取消' | '失败' = '成功', value?: string) {
    return this.answerSystem(title, outcome, value)
  }

  chooseAction(item: string) {
    return this.page.locator('dialog').getByRole('button', { name: item, exact: true }).click()
  }

  /** Chooses an option, or sets a date such as "2025-03-01", in the field with this label. */
  async choose(label: string, value: string) {
    await this.button(new RegExp(`^${label}：`))
      .first()
      .click()
    await this.answerSystem('选择', '确定', value)
  }

  /** The path of the page on top. */
  get path() {
    return `/${this.app.route()}`
  }

  async isAt(path: string) {
    await expect.poll(() => this.path).toBe(path)
  }

  pressBack() {
    this.app.pressBack()
  }

  /** Sends the app to the background. */
  leave() {
    this.app.leave()
  }

  comeBack() {
    this.app.comeBack()
  }

  openLink(link: string) {
    this.app.openLink(link)
  }

  tapNotification(payload: object) {
    this.app.tapNotification(payload)
  }

  comeBackWithClipboard(text: string) {
    this.app.leave()
    this.app.clipboard.text = text
    this.app.comeBack()
  }

  /** Switches the phone off. */
  close() {
    this.running?.switchOff()
  }
}
