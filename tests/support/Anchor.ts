import { expect } from '@playwright/test'
import { LiveBindId } from '../../sandbox/seed/live/liveRooms'
import type { App, OpenOptions } from './App'

export const LIVE_PUSHER = '/pages/live/files/livePusher/index'

/** The broadcasting page. */
export class Anchor {
  constructor(readonly app: App) {}

  /** Opens the draft room, as its manager unless `as` says otherwise, and waits for its record. */
  static async open(app: App, options: OpenOptions = {}) {
    await app.open(LIVE_PUSHER, { as: 'manager', query: { live_id: LiveBindId.draft }, ...options })
    await app.sees('18人看过 · 3人在线 · 206热度')
    return new Anchor(app)
  }

  get camera() {
    return this.app.page.getByLabel('摄像头画面')
  }

  get chat() {
    return this.app.page.getByRole('log')
  }

  async goLive() {
    await this.app.tap('立即开播')
    await expect(this.chat).toContainText('主播已开始直播')
  }

  async chooseMore(row: string) {
    await this.app.tap('更多操作')
    await this.app.tap(row)
  }
}
