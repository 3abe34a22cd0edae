/*
 * Checks the live camera against a fake `plus` view: when a refusal is known beforehand, which
 * events count as a lost stream, and that closing releases the view even if stopping fails.
 */
import { expect, it, vi } from 'vitest'
import { pusher } from './pusher'

it('says at once that an iPhone has refused the camera, which its pusher may never tell', () => {
  const setting = { cameraAuthorized: 'not determined', microphoneAuthorized: 'authorized' }
  Object.assign(uni, { getSystemInfoSync: () => ({ osName: 'ios' }), getAppAuthorizeSetting: () => setting })
  // `not determined` is no refusal, as the user can still be asked; only `denied` is.
  expect(pusher.refusal()).toBeUndefined()
  setting.cameraAuthorized = 'denied'
  expect(pusher.refusal()).toBe('需要相机和麦克风权限才能开播')
})

it("lays the camera over the page's window, and leaves nothing of it behind", async () => {
  // Keeps the listeners that `create` registers, so the test can fire events by type.
  const listeners = new Map<string, (event: object) => void>()
  const onLost = vi.fn()
  const view = {
    start: vi.fn((_started: () => void, failed: () => void) => failed()),
    stop: vi.fn(),
    close: vi.fn(),
    addEventListener: vi.fn((type: string, listener: (event: object) => void) => listeners.set(type, listener)),
  }
  // `stale` plays a pusher left over under the same id, which `create` has to close before it
  // makes a new one.
  const [stale, append, createLivePusher] = [{ close: vi.fn() }, vi.fn(), vi.fn(() => view)]
  vi.stubGlobal('plus', { video: { createLivePusher, getLivePusherById: () => stale } })
  vi.stubGlobal('getCurrentPages', () => [{ $getAppWebview: () => ({ append }) }])

  const camera = pusher.create('rtmp://push', { top: 101, left: 0, width: 390, height: 400 }, onLost)
  const styles = { url: 'rtmp://push', top: '101px', height: '400px', position: 'absolute' }
  expect(createLivePusher).toHaveBeenCalledWith('cjLivePusherNative', expect.objectContaining(styles))
  expect(append).toHaveBeenCalledWith(view)
  expect(stale.close).toHaveBeenCalled()
  await expect(camera.start()).rejects.toThrow()

  const happens = (type: string, code: number) => listeners.get(type)?.({ type, detail: { code } })
  // None of these ends the stream: 1102 is not negative, -1303 is only logged, and the error 1001
  // means that the user refused.
  for (const code of [1102, -1303]) happens('statechange', code)
  happens('error', 1001)
  expect(onLost).not.toHaveBeenCalled()
  // The state -1307 and the error 1102 each report a loss, which makes two. The same 1102 was
  // harmless as a state, so the type of the event matters too.
  happens('statechange', -1307)
  happens('error', 1102)
  expect(onLost).toHaveBeenCalledTimes(2)
  // The fake `start` fails here again, but the preview has been kept by the `stop` before it.
  await expect(camera.restart()).rejects.toThrow()
  expect(view.stop).toHaveBeenCalledWith({ preview: true })

  view.stop.mockImplementation(() => {
    throw new Error('not pushing')
  })
  // The error from `stop` still reaches the caller, after `finally` has closed the view.
  expect(camera.close).toThrow()
  expect(view.close).toHaveBeenCalled()
})
