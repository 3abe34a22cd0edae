import { expect, type FrameLocator } from '@playwright/test'
import type { App } from './App'
import { touch } from './touch'

export const FEED_PATH = '/pages/mine/subPackages/detailsHealthLectureHall/index'

/** The lecture feed inside its host page. */
export class LectureFeed {
  readonly frame: FrameLocator

  constructor(app: App) {
    this.frame = app.page.frameLocator('iframe')
  }

  get title() {
    return this.frame.getByRole('heading')
  }

  get fullScreenVideo() {
    return this.frame.locator('video:fullscreen')
  }

  button(name: string) {
    return this.frame.getByRole('button', { name, exact: true })
  }

  /** Without a distance it is a tap. */
  async swipe(dx = 0, dy = 0) {
    const lift = await touch(this.frame.locator('main'), dx, dy)
    await lift()
  }

  /** Waits until the video of this item, and no other, is playing. */
  async playsOnly(id: number) {
    const playing = () =>
      this.frame
        .locator('video')
        .evaluateAll((videos: HTMLVideoElement[]) =>
          videos.filter((video) => !video.paused && video.readyState >= 2).map(({ src }) => src.split('/').at(-2)),
        )
    await expect.poll(playing).toEqual([String(id)])
  }
}
