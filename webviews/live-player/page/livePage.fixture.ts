import { expect } from 'vitest'
import { withQuery, type Query } from '@/utils/url'
import { readLivePlayerQuery } from './entry'
import type { RoomEvents } from './events'
import { createPermissions } from './operations'
import { createRoomState } from '../room/state'
import { createClock } from '../../shared/clock'
import { createEmitter } from '../../shared/emitter'

/** What a module needs of the viewer page, in a playing room. The test mocks the page's bridge. */
export function livePage(query: Query = {}) {
  const entry = readLivePlayerQuery(withQuery('', { live_id: 1, status: 'live', streamUrl: 'a.flv', ...query }))
  const room = createRoomState(entry)
  const events: RoomEvents = createEmitter((error) => expect.unreachable(String(error)))
  return { entry, room, events, clock: createClock(), ...createPermissions(entry, room) }
}
