/*
 * Enters and leaves a live room 50 times in one app and compares timers, listeners and heap from
 * before and after. Each visit lasts until the video moves and ends when the room's iframe is
 * gone, so the next one starts from the home page.
 */
import { openStreamCount } from '../sandbox/media/streams'
import { LiveBindId } from '../sandbox/seed/live/liveRooms'
import { expect, test } from '../tests/support/journey'
import { LIVE_HOST, LiveViewer } from '../tests/support/LiveViewer'
import { pushPage, watchResources } from './support/leaks'
import { median, report } from './support/measure'

const VISITS = 50
const WARM_UP_VISITS = 2

test('visits to a live room leave nothing behind', async ({ app }) => {
  test.slow()
  const { page } = app
  const viewer = new LiveViewer(app)
  const count = await watchResources(page)
  await app.open('/pages/index/index', { as: 'customer' })

  async function visit() {
    const startedAt = performance.now()
    await pushPage(page, LIVE_HOST, { live_id: LiveBindId.live })
    // A video that is already under way passes at once, and any other is waited for until its
    // first timeupdate.
    await viewer.video.evaluate(
      (video: HTMLVideoElement) =>
        video.currentTime > 0 || new Promise((resolve) => video.addEventListener('timeupdate', () => resolve(true))),
    )
    const untilPicture = performance.now() - startedAt
    await app.back()
    await expect(page.locator('iframe')).toHaveCount(0)
    return untilPicture
  }

  // These visits come before the first count, so that what is loaded once and kept does not look
  // like a leak.
  for (let round = 0; round < WARM_UP_VISITS; round++) await visit()
  const before = await count()
  const times: number[] = []
  for (let round = 0; round < VISITS; round++) times.push(await visit())
  // Streams may close a little after the page has gone, so the second count waits until none is
  // open.
  await expect.poll(openStreamCount).toBe(0)

  const after = await count()
  const name = `Live room, after ${VISITS} visits`
  report({ name: 'Live room, from the tap to a moving picture', value: median(times), unit: 'ms' })
  report({ name: `${name}: timers left`, value: after.timers - before.timers, unit: '', limit: 0 })
  // It guards against a listener left by every visit. A few, in one run only, belong to a page that the engine still holds.
  report({ name: `${name}: listeners left`, value: after.listeners - before.listeners, unit: '', limit: 0 })
  report({ name: `${name}: heap growth`, value: after.heap - before.heap, unit: 'MB', limit: 10 })
})
