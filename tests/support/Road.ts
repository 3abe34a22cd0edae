import type { Page } from '@playwright/test'
import { AgentDesk, desktop } from './AgentDesk'
import { App } from './App'

/** A road of /sandbox/, and the windows that its links open. */
export class Road {
  private readonly windows = new Map<string | null, Page>()

  private constructor(
    private readonly guide: App,
    private readonly name: string,
  ) {}

  static async open(guide: App, name: string) {
    await guide.page.goto(`${guide.origin}/sandbox/`)
    return new Road(guide, name)
  }

  /** Follows a link, and gives its window once the new document has come. */
  private async windowOf(text: string) {
    const { page } = this.guide
    const link = page.getByRole('region', { name: this.name }).getByRole('link', { name: text, exact: true })
    const target = await link.getAttribute('target')
    const known = this.windows.get(target)
    const [window] = await Promise.all([
      known?.waitForEvent('framenavigated', (frame) => frame.url().includes('/sandbox/enter')).then(() => known) ??
        page.context().waitForEvent('page'),
      link.click(),
    ])
    this.windows.set(target, window)
    return window
  }

  async follow(text: string) {
    const window = await this.windowOf(text)
    await window.locator('uni-page').waitFor({ state: 'attached' })
    return new App(window, new URL(window.url()).origin)
  }

  async followToConsole(text: string) {
    const window = await this.windowOf(text)
    await window.waitForURL(/\/web-chat\/console/)
    await window.setViewportSize(desktop.viewport)
    // The browser poses as a phone, which zooms into a page that it has drawn before it was turned.
    const url = window.url()
    await window.goto('about:blank')
    await window.goto(url)
    return new AgentDesk(window, this.guide.origin)
  }
}

/** Taps the arrow of the title bar, the system's or the page's own: a phone's window has no other way back. */
export const tapBack = (app: App) =>
  app.page.locator('.uni-page-head-hd .uni-page-head-btn').or(app.button('返回')).first().click()
