/*
 * Checks which screen, name and counters a room gets from records that lack fields or carry odd
 * ones.
 */
import { expect, it } from 'vitest'
import { toLegacyRoom } from './room'

// A view_count of "many" is present but no number, so it gives 0 and not the default 2. "Live"
// with a capital matches no screen.
it.each([
  [{}, { screen: 'draft', anchor: '直播间', counters: { viewed: 2, online: 1, heat: 1004 } }],
  [
    { status: 'live', view_count: 'many', hot_score: 9 },
    { screen: 'video', counters: { viewed: 0, online: 1, heat: 9 } },
  ],
  [
    { status: 'stopped', play_url: 'replay.mp4' },
    { screen: 'video', isLive: false },
  ],
  [
    { status: 'ended', mask_phone: '139****' },
    { screen: 'ended', anchor: '139****' },
  ],
  [{ status: 'Live' }, { screen: undefined }],
])('shows %j', (record, room) => expect(toLegacyRoom(record)).toMatchObject(room))
