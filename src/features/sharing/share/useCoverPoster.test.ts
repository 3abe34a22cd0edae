/*
 * Exercises the retry of the cover poster with the painter mocked, so each attempt can be told by
 * the first element of the description it was given: a picture when there is a cover, otherwise
 * the title text.
 */
import { expect, it, vi } from 'vitest'
import { phone } from '@testing/phone'
import { inPage } from '@testing/scope'
import { composePoster } from './poster/compose'
import { useCoverPoster } from './useCoverPoster'

vi.mock('@/composables/useGlobal')
// A zero wait keeps the tests from sitting through the canvas delay.
vi.mock('./poster/compose', () => ({ CANVAS_WAIT_MS: 0, composePoster: vi.fn() }))

const painter = vi.mocked(composePoster)
const firstElements = () => painter.mock.calls.map(([poster]) => poster.elements[0]?.kind)

function setUp() {
  const hooks = { onReady: vi.fn(), onFailed: vi.fn() }
  // Every attempt fails unless a test queues something else.
  painter.mockReset().mockRejectedValue(new Error('unreadable'))
  return { ...hooks, ...inPage(() => useCoverPoster(hooks)).result }
}

it('leaves out a cover that cannot be drawn, and tries it again the next time', async () => {
  const { compose, onReady } = setUp()
  // The first attempt fails and later ones succeed, so the second `compose` shows whether the
  // cover is tried again.
  painter.mockRejectedValueOnce(new Error('unreadable')).mockResolvedValue('poster.png')
  await compose({ cover: 'cover.png' }, '')
  expect(onReady.mock.calls).toEqual([['poster.png']])
  await compose({ cover: 'cover.png' }, '')
  expect(firstElements()).toEqual(['picture', 'text', 'picture'])
})

it('gives up when the poster fails without its cover too', async () => {
  const { compose, onFailed } = setUp()
  await compose({ cover: 'cover.png' }, '')
  expect(firstElements()).toEqual(['picture', 'text'])
  expect(onFailed).toHaveBeenCalledOnce()
  expect(phone.toasts).toEqual(['海报生成失败，已使用默认样式'])
})
