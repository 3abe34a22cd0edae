/*
 * Exercises the chat's lines, composer and check-in against a fixture page, with the bridge
 * mocked. Rows enter through applyBatch or page events, and fake timers drive the countdown. By
 * default hasHost answers false, as when the page runs outside the app.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import type { LiveChatRow } from '@/api/types/liveChat'
import { ApiError } from '@/utils/failure'
import type { Query } from '@/utils/url'
import { livePage } from '../page/livePage.fixture'
import { toastText } from '../../shared/feedback'
import { createComposer } from './composer'
import { createChatLines, nickOf, type ChatLines } from './lines'
import { createCheckin } from './prompts'

const bridge = vi.hoisted(() => ({ hasHost: vi.fn(() => false), liveAppRequest: vi.fn() }))
vi.mock('../bridge', () => ({ ...bridge, livePlayerNavigateBack: vi.fn() }))

const row = (id: string, more: Partial<LiveChatRow> = {}) => ({ id, nick: '李', text: id, ...more })
/**
 * Renders each line as nick and text, so one comparison covers the order, the fallback names and
 * the wording.
 */
const shown = (lines: ChatLines) => lines.from(0).map((line) => `${nickOf(line)}：${line.text}`)

describe('chat lines', () => {
  it('makes no line of a signal or a blank text, and only renames a line that comes again', () => {
    const lines = createChatLines()
    lines.applyBatch([row('a'), row('b', { text: ' ' }), row('c', { skipChatListRow: true })], false)
    lines.applyBatch([row('a', { nick: '王', text: 'other' }), row('d', { nick: '' })], false)
    // The repeated row a takes the new nick but keeps its first text, b is blank, c is flagged to
    // be skipped, and d falls back to the default name.
    expect(shown(lines)).toEqual(['王：a', '观众：d'])
  })

  // Lines a, b and c are held already. History bcd starts at the known b, so a stays and the rest
  // is replaced; xx starts at an unknown id and replaces everything, as an empty history does.
  it.each([
    ['is empty', '', ''],
    ['overlaps them', 'bcd', 'abcd'],
    ['is unrelated', 'xx', 'xx'],
  ])('takes a history that %s', (_, history, result) => {
    const lines = createChatLines()
    const rows = (ids: string) => [...ids].map((id) => row(id))
    lines.applyBatch(rows('abc'), false)
    lines.applyBatch(rows(history), true)
    expect(lines.from(0)).toEqual(rows(result))
  })

  it('echoes a text when the page runs outside the app', async () => {
    const page = livePage()
    const [lines, composer] = [createChatLines(), createComposer(page)]
    page.events.on('chatBatch', lines.applyBatch)
    // The spaces around the draft show that the text is trimmed before it is echoed.
    composer.draft = ' 你好 '
    await composer.submitChatInput()
    expect([shown(lines), composer.draft]).toEqual([['我：你好'], ''])
  })
})

describe('the check-in', () => {
  beforeEach(() => void vi.useFakeTimers())

  function enter(query?: Query) {
    const page = livePage(query)
    const ask = (duration: number, replace = false) =>
      page.events.emit('chatRow', { id: 'a', checkinModal: { msgKey: 'a', duration } }, replace)
    return { checkin: createCheckin(page), ask }
  }

  // Zero and NaN fall back to 60 seconds. Other values are rounded down and then raised to at
  // least 1, so 0.5 and -5 both give 1.
  it.each([
    [0, 60],
    [NaN, 60],
    [0.5, 1],
    [-5, 1],
    [90.9, 90],
  ])('counts a duration of %d down from %d', (duration, seconds) => {
    const { checkin, ask } = enter()
    ask(duration)
    expect(checkin.secondsLeft).toBe(seconds)
  })

  it('restarts for a new question, and lapses with a notice', () => {
    const { checkin, ask } = enter()
    ask(10)
    // The second question replaces the first countdown: after two seconds 3 has become 1. Had both
    // timers run on, more would have been taken off.
    ask(3)
    vi.advanceTimersByTime(2000)
    expect(checkin.secondsLeft).toBe(1)
    vi.advanceTimersByTime(1000)
    expect([checkin.secondsLeft, toastText.value]).toEqual([0, '未在规定时间内确认，将视为未观看'])
  })

  it('stays open until the server has heard of it, so that a viewer can try again', async () => {
    const { checkin, ask } = enter()
    // Two answers are enough for three confirmations, because the second returns at the sending
    // flag before it looks for a host.
    bridge.hasHost.mockReturnValueOnce(true).mockReturnValueOnce(true)
    bridge.liveAppRequest.mockRejectedValueOnce(new ApiError('')).mockResolvedValueOnce({})
    ask(10)
    // Both confirmations start in the same turn, as with a double tap, and only the first sends a
    // request.
    const answered = Promise.all([checkin.confirm(), checkin.confirm()])
    expect(checkin.sending).toBe(true)
    await answered
    vi.advanceTimersByTime(2000)
    // The failed request resumed the countdown at 10, and two seconds later 8 are left.
    expect(checkin.secondsLeft).toBe(8)
    await checkin.confirm()
    // The successful retry closes the question, and the two calls are the failed and the repeated
    // request.
    expect([checkin.secondsLeft, bridge.liveAppRequest.mock.calls.length]).toEqual([0, 2])
  })

  // A history row is refused for being a replay; the other two cases arrive live and are refused
  // because of who the viewer is.
  it.each([
    ['from the history', {}, true],
    ['for a manager', { viewer_full_manage: 1 }, false],
    ['for a blacklisted viewer', { is_black: 1 }, false],
  ])('does not open %s', (_, query, replace) => {
    const { checkin, ask } = enter(query)
    ask(10, replace)
    expect(checkin.secondsLeft).toBe(0)
  })
})
