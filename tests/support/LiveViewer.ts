import { expect, type FrameLocator } from '@playwright/test'
import { LiveBindId } from '../../sandbox/seed/live/liveRooms'
import type { App, OpenOptions } from './App'

export const LIVE_HOST = '/pages/live/files/livePlayer/indexHybrid'

/** The viewer page inside a live room's web view. Its toasts reach `app.seesToast`. */
export class LiveViewer {
  readonly frame: FrameLocator

  constructor(readonly app: App) {
    this.frame = app.page.frameLocator('iframe[src*="live-player"]')
  }

  /** Opens a seeded room, as the customer unless `as` says otherwise. */
  static async open(app: App, room: keyof typeof LiveBindId = 'live', { query, ...options }: OpenOptions = {}) {
    await app.open(LIVE_HOST, { as: 'customer', ...options, query: { live_id: LiveBindId[room], ...query } })
    const viewer = new LiveViewer(app)
    await viewer.frame.getByRole('main').waitFor()
    return viewer
  }

  get video() {
    return this.frame.locator('video')
  }

  get chatInput() {
    return this.frame.getByLabel('聊天内容')
  }

  /** The lines that the chat has drawn, oldest first. */
  get chatLines() {
    return this.frame.locator('.chat-row')
  }

  async say(text: string) {
    await this.chatInput.fill(text)
    await this.tap('发送')
  }

  /** Chooses an item of the sheet "管理更多". */
  async chooseMore(item: string) {
    await this.tap('更多操作')
    await this.dialog('管理更多').getByRole('button', { name: item, exact: true }).click()
  }

  button(name: string | RegExp) {
    return this.frame.getByRole('button', { name, exact: true })
  }

  /** A sheet or a modal, by its title. */
  dialog(name: string | RegExp) {
    return this.frame.getByRole('dialog', { name, exact: true })
  }

  text(text: string | RegExp) {
    return this.frame.getByText(text).filter({ visible: true }).first()
  }

  tap(name: string | RegExp) {
    return this.button(name).click()
  }

  async sees(...texts: (string | RegExp)[]) {
    for (const text of texts) await expect(this.text(text)).toBeVisible()
  }

  /** Waits for a modal of the page holding `text` and taps one of its buttons. */
  async answerModal(text: string, button = '确定') {
    const modal = this.frame.getByRole('dialog').filter({ hasText: text })
    await modal.getByRole('button', { name: button, exact: true }).click()
  }

  /** Waits until the video's time has advanced. */
  async seesVideoPlay() {
    const position = () => this.video.evaluate((video: HTMLVideoElement) => video.currentTime)
    const before = await position()
    await expect.poll(async () => Math.abs((await position()) - before), { timeout: 20_000 }).toBeGreaterThan(0.3)
    await expect.poll(position).toBeGreaterThan(0)
  }
}
