/*
 * Checks how the page's query is read: the phase a room opens in, the defaults for malformed
 * values, and the system told from the user agent.
 */
import { describe, expect, it } from 'vitest'
import { withQuery, type Query } from '@/utils/url'
import { createRoomState } from '../room/state'
import { readLivePlayerQuery } from './entry'
import { getLivePlayerSystemForBindApi } from './system'

/**
 * Goes through a real query string, so values arrive as text, as they do on the page.
 */
const read = (query: Query) => readLivePlayerQuery(withQuery('', query))

describe('the entry', () => {
  // A live status needs a stream address to play, an unknown status counts as ended, and only `1`
  // marks a blacklisted viewer.
  it.each([
    [{}, 'waiting'],
    [{ status: '\ufeff Live ', streamUrl: 'a.flv' }, 'playing'],
    [{ status: 'live' }, 'waiting'],
    [{ status: 'stopped', streamUrl: 'a.mp4' }, 'ended'],
    [{ status: 'paused' }, 'ended'],
    [{ status: 'live', streamUrl: 'a.flv', is_black: '1' }, 'blacklisted'],
    [{ status: 'live', streamUrl: 'a.flv', is_black: 'true' }, 'playing'],
  ])('%j opens as %s', (query, phase) => expect(createRoomState(read(query)).phase).toBe(phase))

  it('takes the defaults for malformed values', () => {
    const query = { live_id: ' 7 ', live_managers: '{}', streamer: '[', status_bar_height: 'x', initial_watch_time: -1 }
    expect(read(query)).toMatchObject({
      title: '直播间',
      bindLiveId: '7',
      managers: [],
      streamer: undefined,
      statusBarHeight: 0,
      initialWatchTime: undefined,
    })
  })
})

// The second agent names Android too, so the Huawei test must win over the Android one.
it.each([
  ['Mozilla/5.0 (Phone; OpenHarmony 5.0) ArkWeb/4.1', 'harmony'],
  ['Mozilla/5.0 (Linux; Android 12; huawei P50)', 'harmony'],
  ['Mozilla/5.0 (iPad; CPU OS 17_0)', 'ios'],
  ['Mozilla/5.0 (Linux; Android 14; Pixel 8)', 'android'],
])('knows %s as %s', (agent, system) => expect(getLivePlayerSystemForBindApi(agent)).toBe(system))
