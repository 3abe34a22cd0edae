import { expect, it, vi } from 'vitest'
import { pusher } from './pusher'

it("lays the camera over the page's window, and leaves nothing of it behind", async () => {
  const view = {
    start: vi.fn((_started: () => void, failed: () => void) => failed()),
    stop: vi.fn(),
    close: vi.fn(),
    addEventListener: vi.fn(),
  }
  const [stale, append, createLivePusher] = [{ close: vi.fn() }, vi.fn(), vi.fn(() => view)]
  vi.stubGlobal('plus', { video: { createLivePusher, getLivePusherById: () => stale } })
  vi.stubGlobal('getCurrentPages', () => [{ $getAppWebview: () => ({ append }) }])

  const camera = pusher.create('rtmp://push', { top: 101, left: 0, width: 390, height: 400 })
  const styles = { url: 'rtmp://push', top: '101px', height: '400px', position: 'absolute' }
  expect(createLivePusher).toHaveBeenCalledWith('cjLivePusherNative', expect.objectContaining(styles))
  expect(append).toHaveBeenCalledWith(view)
  expect(stale.close).toHaveBeenCalled()
  await expect(camera.start()).rejects.toThrow()

  view.stop.mockImplementation(() => {
    throw new Error('not pushing')
  })
  expect(camera.close).toThrow()
  expect(view.close).toHaveBeenCalled()
})
