/*
 * Checks how the three kinds of rows become one sorted list of cards, and that the sheet copes
 * with a failed request and a locked card.
 */
import { expect, it, vi } from 'vitest'
import { readLivePlayerQuery } from '../page/entry'
import { createRoomState } from '../room/state'
import { initLiveActivityList } from './activityList'
import { actionOf, buildActivityList } from './cards'

// Lotteries fail while the other two requests answer, so the sheet has to show a partial result.
vi.mock('../bridge', () => ({
  async liveAppRequest(name: string) {
    if (name === 'getLiveLottery') throw new Error('服务器异常')
    return { data: { list: [null, { id: 1, status: 'issued', watch_threshold: 90 }] } }
  },
}))

it('lists the newest first, without drafts and rows that have no id', () => {
  const cards = buildActivityList(
    [
      { status: 'running', activity: { id: 1 }, date_created: '0001-01-01T00:00:00Z' },
      { status: 'draft', activity: { id: 2 } },
      { status: 'ongoing', id: 3 },
    ],
    [
      { id: 10, status: 'drawn', amount: 1000, issued_at: 'null', date_created: '2026-01-01T00:00:00Z' },
      { id: 9, status: 'paused', amount: 0, is_claimed: true, issued_at: Date.UTC(2026, 0, 1) / 1000 },
    ],
    [{ coupon_id: 4, status: 'SENT', is_claimed: true, sent_at: '2026-01-02 12:00:00' }, { id: 5 }],
  )
  // The coupon of 2 January leads. Both red packets fall on the same instant, so their ids decide
  // as text, '9' before '10'. Lottery 3 is left out because its id is not inside `activity`.
  expect(cards.map((card) => [card.name, actionOf(card).text])).toEqual([
    ['未命名优惠券', '已领取'],
    ['瓜分红包', '详情'],
    ['瓜分红包 ¥10.00', '已结束'],
    ['未命名活动', '参与'],
  ])
})

it('shows what could be loaded, and stays open on a locked card', async () => {
  const list = initLiveActivityList({
    room: createRoomState(readLivePlayerQuery('?live_id=1')),
    watchGate: { isMet: (threshold) => threshold === 0, tickWhile: vi.fn() },
    requireViewerWechatLogin: () => true,
    onCardTap: vi.fn(),
  })
  list.open()
  await vi.waitFor(() => expect(list.loaded.value?.cards).toMatchObject([{ type: 'red_packet' }]))

  // The card asks for 90 and the gate passes only 0, so the tap ends before the sheet would close.
  list.loaded.value?.cards.forEach(list.handleCardTap)
  expect(list.isVisible()).toBe(true)
})
