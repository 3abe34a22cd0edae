import { expect, it } from 'vitest'
import { formatElapsed, toLegacyRoom } from './room'

it.each([
  [{}, { screen: 'draft', anchor: '直播间', counters: '2人看过 · 1人在线 · 1004热度' }],
  [
    { status: 'live', view_count: 'many', hot_score: 9 },
    { screen: 'video', counters: '0人看过 · 1人在线 · 9热度' },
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

it('writes the timer with hours', () => expect(formatElapsed(3725)).toBe('01:02:05'))
