/*
 * Checks that history rows already handed on are not emitted again as `chatRow`.
 */
import { expect, it, vi } from 'vitest'
import { listenToHost } from './hostLink'
import { livePage } from './livePage.fixture'

/**
 * `vi.mock` is moved above the imports, so the mocks it returns must be hoisted too.
 */
const bridge = vi.hoisted(() => ({
  exposeLiveHooks: vi.fn(),
  livePlayerNavigateBack: vi.fn(),
  onLiveChatBatch: vi.fn(),
}))
vi.mock('../bridge', () => bridge)

it('hands each row on once, though every join brings the history again', () => {
  const { room, events } = livePage()
  const heard: string[] = []
  events.on('chatRow', ({ id }, replace) => heard.push(replace ? `old ${id}` : id))
  // Empty parts will do, since this test calls none of the host hooks that use them.
  listenToHost({ room, events, machine: {}, playback: {}, watchTime: {}, watchGate: {} } as never)

  const deliver = (ids: string, replace: boolean) =>
    bridge.onLiveChatBatch.mock.lastCall?.[0](
      [...ids].map((id) => ({ id })),
      replace,
    )
  deliver('ab', true)
  deliver('c', false)
  // Of these four rows only `d` is new.
  deliver('abcd', true)
  expect(heard).toEqual(['old a', 'old b', 'c', 'old d'])
})
