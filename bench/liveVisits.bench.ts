import { openStreamCount } from '../sandbox/media/streams'
import { LiveBindId } from '../sandbox/seed/liveRooms'
import { expect, test } from '../tests/support/journey'
import { LIVE_HOST, LiveViewer } from '../tests/support/LiveViewer'
import { median, meter, report } from './support/measure'

const VISITS = 50
const WARM_UP_VISITS = 2

/** Keeps the ids of the app's running intervals in `window.intervals`. */
function trackIntervals() {
  const { setInterval, clearInterval } = window
  const intervals = new Set<unknown>()
  Object.assign(window, {
    intervals,
    setInterval(task: () => void, ms: number) {
      const id = setInterval(task, ms)
      intervals.add(id)
      return id
    },
    clearInterval(id: number) {
      intervals.delete(id)
      clearInterval(id)
    },
  })
}

/** Opens a page on top as `uni.navigateTo` does, which the bundle keeps to itself. */
function pushPage(route: object) {
  const root = document.querySelector('#app') as Element
  const state = { __id__: Date.now(), __type__: 'navigateTo' }
  Reflect.get(root, '__vue_app__').config.globalProperties.$router.push({ ...route, state })
}

test('visits to a live room leave nothing behind', async ({ app }) => {
  test.slow()
  const { page } = app
  const viewer = new LiveViewer(app)
  await page.addInitScript(trackIntervals)
  await app.open('/pages/index/index', { as: 'customer' })
  const { heapMb, listeners } = await meter(page)
  const intervals = () => page.evaluate((): number => Reflect.get(window, 'intervals').size)

  async function visit() {
    const startedAt = performance.now()
    await page.evaluate(pushPage, { path: LIVE_HOST, query: { live_id: LiveBindId.live } })
    await viewer.video.evaluate(
      (video: HTMLVideoElement) =>
        video.currentTime > 0 || new Promise((resolve) => video.addEventListener('timeupdate', () => resolve(true))),
    )
    const untilPicture = performance.now() - startedAt
    await app.back()
    await expect(page.locator('iframe')).toHaveCount(0)
    return untilPicture
  }

  for (let round = 0; round < WARM_UP_VISITS; round++) await visit()
  const before = { heap: await heapMb(), listeners: await listeners(), intervals: await intervals() }
  const times: number[] = []
  for (let round = 0; round < VISITS; round++) times.push(await visit())
  await expect.poll(openStreamCount).toBe(0)

  const after = `Live room, after ${VISITS} visits`
  report({ name: 'Live room, from the tap to a moving picture', value: median(times), unit: 'ms' })
  report({ name: `${after}: intervals left`, value: (await intervals()) - before.intervals, unit: '', limit: 0 })
  report({ name: `${after}: listeners left`, value: (await listeners()) - before.listeners, unit: '', limit: 0 })
  report({ name: `${after}: heap growth`, value: (await heapMb()) - before.heap, unit: 'MB', limit: 10 })
})
