/*
 * Drives the app's show, hide and link-tap handlers under fake timers and checks what they set
 * off, and when. The mocks and spies append a word to one shared list, which each test reads in
 * slices of time, while navigations and requests are counted on the fake phone. The handlers keep
 * their state in modules that outlive a single test, so the setup and the chosen links have to
 * keep the tests apart.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { phone } from '@testing/phone'
import { deferred } from '@testing/scope'
import { device } from '@/platform/device'
import { storage } from '@/platform/storage'
import { useWukongImStore } from '@/store/wukongIm'
import { onAppHide, onAppShow, onLinkTap } from './visibility'

/**
 * Vitest moves the vi.mock calls above the imports, so what their factories use has to be hoisted
 * too.
 */
const work = vi.hoisted(() => ({ done: [] as string[], restore: Promise.resolve() }))

vi.mock('@/common/imSession', () => ({ restoreImSession: () => (work.done.push('restore IM'), work.restore) }))
vi.mock('@/features/app/push/jpushClient', () => ({
  listenForPushTaps: () => undefined,
  stopPush: () => work.done.push('stop push'),
  resumePush: () => work.done.push('resume push'),
}))

const FOREGROUND = ['read clipboard', 'stop push', 'start heartbeat', 'restore IM']

/** What the app does within this time. */
async function during(ms: number) {
  await vi.advanceTimersByTimeAsync(ms)
  // Emptying the list makes each call report only what has happened since the one before.
  return work.done.splice(0)
}

function wake(launchArguments: string, appLink = '') {
  vi.spyOn(device.runtime, 'takeWakeArguments').mockReturnValue({ launchArguments, appLink })
  // A show counts as a wake only after a hide. The hide's own background work never runs here,
  // since the wake's check and the foreground timer are set by the show and the hide timer is left
  // to the test.
  onAppHide()
  onAppShow()
}

let hour = 0

beforeEach(async () => {
  // Each test starts an hour after the one before. The time of the last clipboard check survives
  // in its module, and a clock set back to the same hour would leave the next test inside the
  // 3-second cooldown.
  vi.useFakeTimers({ now: ++hour * 3_600_000 })
  // On "web" checkClipboard returns before it reads, and "read clipboard" would never appear.
  vi.spyOn(device.system, 'os').mockReturnValue('android')
  vi.spyOn(device.clipboard, 'read').mockImplementation(async () => (work.done.push('read clipboard'), ''))
  vi.spyOn(useWukongImStore(), 'startHeartbeat').mockImplementation(() => void work.done.push('start heartbeat'))
  vi.spyOn(useWukongImStore(), 'stopHeartbeat').mockImplementation(() => void work.done.push('stop heartbeat'))
  storage.set('token', 't')
  work.done = []
})

it('works 680 ms after a wake, sparing the clipboard and a running restore at the next show', async () => {
  const restore = deferred<void>()
  work.restore = restore.promise
  wake('')
  expect(await during(679)).toEqual([])
  expect(await during(1)).toEqual(FOREGROUND)

  onAppShow()
  expect(await during(400)).toEqual(['stop push', 'start heartbeat'])
  restore.resolve()
  // The clipboard was last read at 680 ms. The second show did its work at 1080 ms, within the
  // cooldown. The third does it at 4480 ms, 3800 ms later, so the clipboard is read again.
  await during(3000)
  onAppShow()
  expect(await during(400)).toEqual(FOREGROUND)
})

it('restores IM when the server refuses to take it up again, but not for a phone in the pocket', async () => {
  const refuse = async () => {
    // The watcher fires only on a change of status. Passing through "disconnected" makes "failed"
    // a change even if it was the status already.
    useWukongImStore().SET_CONNECT_STATUS({ status: 'disconnected' })
    await during(0)
    useWukongImStore().SET_CONNECT_STATUS({ status: 'failed' })
    return during(0)
  }
  wake('')
  await during(5000)
  expect(await refuse()).toEqual(['restore IM'])
  onAppHide()
  // The watcher is stopped by the background work, which runs 300 ms after the hide.
  await during(300)
  expect(await refuse()).toEqual([])
})

it.each([
  ['signed in', true, ['resume push', 'stop heartbeat']],
  ['signed in', false, []],
  ['signed out', false, ['stop push']],
])('%s with push %s, a hide drops the wake check and does %j', async (state, enabled, expected) => {
  if (state === 'signed out') storage.remove('token')
  storage.set('app_push_enabled', enabled)
  wake('cjapp://a/pages/never')
  onAppHide()
  expect(await during(300)).toEqual(expected)
  expect(await during(5000)).toEqual([])
  expect(phone.navigations).toEqual([])
})

it('holds the foreground work back for a link, and follows that link only once', async () => {
  wake('cjapp://a/pages/mine/index')
  // A followed link adds its wait: 280 ms to the wake check, 1000 ms after the link and 400 ms to
  // the foreground work make 1680.
  expect(await during(1679)).toEqual([])
  expect(await during(1)).toEqual(FOREGROUND)

  wake('cjapp://a/pages/mine/index')
  await during(5000)
  // The link's own page is not listed, because goto parks it in storage and relaunches the funnel
  // page.
  expect(phone.navigations).toEqual(['reLaunch /pages/index/gotoLoading'])
})

it('follows a link again only when it is tapped again, whether the tap is heard before or after the return', async () => {
  const open = async (...events: (() => void)[]) => {
    onAppHide()
    for (const event of events) {
      event()
      await during(2000)
    }
    return phone.navigations.splice(0).length
  }
  wake('cjapp://a/pages/message/index')
  await during(100)
  // This tap restarts the wake check, and the hide in the first open cancels it before its 280 ms
  // are over. The link is therefore still unfollowed when the app is shown.
  onLinkTap()
  expect(await open(onAppShow)).toBe(1)
  expect(await open(onAppShow)).toBe(0)
  expect(await open(onLinkTap, onAppShow)).toBe(1)
  expect(await open(onAppShow, onLinkTap)).toBe(1)
  expect(await open(onAppShow)).toBe(0)

  // The icon or another app has brought this one back since.
  for (const link of [
    '',
    '',
    'wx123://pay',
    'cjapp://pages/redpacketRecharge/index',
    'cjapp://pages/redpacketRecharge/index',
  ]) {
    vi.spyOn(device.runtime, 'takeWakeArguments').mockReturnValue({ launchArguments: link, appLink: '' })
    expect(await open(onLinkTap, onAppShow)).toBe(0)
  }
})

it('drops a code that arrives a second time as an app link, also at later shows', async () => {
  phone.server = () => ({ body: { data: 'pages/mine/index' } })
  wake('cjapp://a/c/55')
  await during(300)
  for (const wait of [2000, 2000]) {
    wake('cjapp://a/c/55', 'https://app.qihe.invalid/?call_code=55')
    await during(wait)
  }
  expect(phone.requests).toHaveLength(1)
})

it.each([
  ['while the code is resolved', 300],
  ['in the wait after the link', 1000],
])('does no foreground work in the background after a hide %s', async (_, hideAt) => {
  // The wake check starts at 280 ms and the answer comes at 480 ms. A hide at 300 ms falls into
  // the request, one at 1000 ms into the wait that ends at 1480 ms.
  phone.server = () => new Promise((resolve) => setTimeout(resolve, 200, { body: { data: 'pages/mine/index' } }))
  // The code differs in each row, so the second wake does not repeat the first one's link.
  wake(`cjapp://a/c/${hideAt}`)
  await during(hideAt)
  onAppHide()
  expect(await during(5000)).toEqual([])
})

it("takes WeChat's way back for no link, after which an earlier link works again", async () => {
  const link = 'cjapp://a/pages/mine/index'
  const followed: number[] = []
  for (const address of [link, 'https://app.qihe.invalid/ulink/wx0123456789abcdef/pay/?ret=0', link]) {
    wake(address)
    await during(5000)
    followed.push(phone.navigations.splice(0).length)
  }
  expect(followed).toEqual([1, 0, 1])
})

it("does not follow Alipay's return link at a later wake", async () => {
  wake('cjapp://pages/redpacketRecharge/index?resultCode=9000')
  await during(5000)
  expect(phone.navigations).toEqual([])
})

it('leaves the recharge page alone', async () => {
  phone.pages.push({ route: 'pages/redpacketRecharge/index' })
  wake('cjapp://a/pages/message/index')
  onLinkTap()
  expect(await during(5000)).toEqual([])
  expect(phone.navigations).toEqual([])
})
