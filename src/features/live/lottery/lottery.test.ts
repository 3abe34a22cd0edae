/*
 * Covers the lottery from its data to a whole draw: the grid, the landing of an answer, the
 * reading of details and records, and the states of activities. The draws run against a fake
 * server and fake timers, so that each step of the spin and each lost answer can be placed
 * exactly. Many of them turn on whether the server has counted a draw whose answer did not arrive.
 */
import { phone } from '@testing/phone'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { deferred, inPage } from '../../../../tests/unit/scope'
import { remainingDrawsOf, toLotteryActivity } from './activity'
import { toMarketingActivities } from './marketingActivities'
import { landingOf, layOutPrizes } from './prizes'
import { toDrawRecords, toPrizeRecords } from './records'
import { useLottery } from './useLottery'

/**
 * The ids count from 1 in the order of the arguments, so an expected digit tells which argument
 * landed in a cell.
 */
const prizesAt = (...positions: unknown[]) =>
  positions.map((position, index) => ({ id: index + 1, name: `奖${index + 1}`, position }))
const gridOf = (...positions: unknown[]) => layOutPrizes({ prizes: prizesAt(...positions) })
/**
 * Eight prizes without a position, which is just enough to fill the grid around its centre.
 */
const NOWHERE = Array<undefined>(8).fill(undefined)

describe('the grid', () => {
  // Each character is one of nine cells: a digit is a prize's id, "-" a filler without an id, and
  // the blank the centre. Positions skip the centre, so 5 is cell 6 and 7 is cell 8. Prizes with a
  // usable position go first; those with a taken, missing or broken one fill the free cells in
  // order, and a ninth prize is left out.
  it.each([
    [[3, 5, 7], '---1 -2-3'],
    [[0, 0, undefined, 1.5], '1234 ----'],
    [[undefined, 0], '21-- ----'],
    [[...NOWHERE, undefined], '1234 5678'],
  ])('lays out the positions %j', (positions, cells) => {
    expect(gridOf(...positions).map((prize) => (prize ? (prize.id ?? '-') : ' '))).toEqual([...cells])
  })

  it('shows the samples only without a list', () => expect(layOutPrizes({ prizes: [] })[0]?.name).toBe('888元红包'))

  // Prize 2 has position 5 and so lies in cell 6. A loss, or a prize that the grid lacks, lands on
  // the first filler: cell 0 in the first grid, cell 1 where prize 1 holds cell 0. A full grid has
  // no filler, which gives -1.
  it.each([
    ['a win', { prize_id: '2' }, gridOf(3, 5, 7), 6, '奖2'],
    ['a loss', { prize_id: 2, is_win: '0' }, gridOf(3, 5, 7), 0, '谢谢参与'],
    ['a loss on a full grid', { prize_id: 0 }, gridOf(...NOWHERE), -1, '谢谢参与'],
    ['a prize that is not in the grid', { prize_id: 99, prize_name: '大奖' }, gridOf(0), 1, '大奖'],
    ['the same without a name', { prize_id: 99 }, gridOf(0), 1, '神秘奖品'],
  ])('lands %s', (_, answer, grid, cell, name) => {
    expect(landingOf(answer, grid)).toMatchObject({ cell, prize: { name } })
  })
})

// The empty second rule vanishes, and the nested activity goes before the outer title. The start
// in year 1 counts as no time, so the period consists of the end alone.
it.each([
  [{ rules: ['甲', '', { text: '2、乙' }] }, { rules: ['1. 甲', '2、乙'], title: '幸运九宫格', period: '' }],
  [
    { activity: { rule: ' 甲\n\n乙' }, title: '外' },
    { rules: ['甲', '乙'], title: '外' },
  ],
  [
    { remark: '说明', start_time: '0001-01-01T00:00:00Z', end_time: '2025-03-05 08:09:00' },
    { rules: ['说明'], period: '03.05 08:09' },
  ],
])('reads the detail %j', (detail, read) => expect(toLotteryActivity(detail)).toMatchObject(read))

it('reads the remaining draws', () => {
  // The empty remaining in the second record is present and therefore hides draw_times; a negative
  // number means unknown.
  const read = [{ left_times: '2.9' }, { remaining: '', draw_times: 5 }, { remaining: -1 }].map(remainingDrawsOf)
  expect(read).toEqual([2, undefined, undefined])
})

describe('a draw', () => {
  // The async form also lets promises settle between timers, which the requests need.
  const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)
  beforeEach(() => void vi.useFakeTimers())

  // The given answer is for the draw itself, a POST; a GET brings the detail. With hasCounted the
  // server reports 1 remaining draw instead of 2 once a POST has been made, as if it had drawn
  // whatever its answer says.
  async function drawWith(answer: ReturnType<typeof phone.server>, { hasCounted = false } = {}) {
    const hasDrawn = () => hasCounted && phone.requests.some(({ method }) => method === 'POST')
    phone.server = ({ method }) =>
      method === 'GET' ? { body: { data: { prizes: prizesAt(0, 3), remaining: hasDrawn() ? 1 : 2 } } } : answer
    const lottery = inPage(() => useLottery('5', '8')).result
    // Lets the detail arrive first, so that the draw starts with a grid and a known count of 2.
    await pass(0)
    lottery.draw()
    return lottery
  }

  it('runs three laps, slows down through one more, rests on the prize and then announces it', async () => {
    const lottery = await drawWith({ body: { data: { prize_id: 2 } } })
    // A second draw during the first must do nothing; the single POST at the end proves it.
    lottery.draw()
    await pass(2400)
    expect(lottery.spin.highlighted).toBe(3)

    const cells: number[] = []
    // The waits grow from 80 to 213 ms over the last lap, which runs clockwise around the centre.
    // It ends in cell 3, where prize 2 lies by its position 3.
    for (const ms of [80, 83, 91, 104, 123, 148, 178, 213]) {
      await pass(ms)
      cells.push(lottery.spin.highlighted)
    }
    expect(cells).toEqual([0, 1, 2, 5, 8, 7, 6, 3])
    // The highlight rests for these 573 ms, and the result is still missing at their end. It
    // appears 1 ms later.
    await pass(254 + 319)
    expect([lottery.spin.spinning, lottery.spin.highlighted, lottery.result]).toEqual([false, 3, undefined])
    await pass(1)
    expect(lottery.result).toMatchObject({ name: '奖2' })
    expect(phone.requests.filter(({ method }) => method === 'POST')).toHaveLength(1)
  })

  it('goes on while its viewer looks elsewhere, and keeps the result for them', async () => {
    const answer = deferred<{ body: object }>()
    const lottery = await drawWith(answer.promise)
    // Coming back while the answer is outstanding must not throw the draw away.
    lottery.comeBack()
    answer.resolve({ body: { data: { prize_id: 2 } } })
    await pass(10_000)
    lottery.comeBack()
    expect(lottery.result).toMatchObject({ name: '奖2' })

    lottery.acceptResult()
    // With the result accepted nothing holds the old state any longer, and a return clears the
    // activity.
    lottery.comeBack()
    expect(lottery.activity).toBeUndefined()
  })

  it.each([{ errMsg: 'request:fail timeout' }, { body: { data: null } }])(
    'points to the records when the server has drawn and answers %j',
    async (answer) => {
      // The remaining draws fell from 2 to 1 although no usable answer came, so the draw did take
      // place. The viewer gets the result "lost" without an error toast, and accepting it leads to
      // the records.
      const lottery = await drawWith(answer, { hasCounted: true })
      await pass(100)
      expect([phone.toasts, lottery.spin.spinning, lottery.remaining, lottery.result]).toEqual([[], false, 1, 'lost'])
      lottery.acceptResult()
      expect(phone.navigations).toEqual([expect.stringContaining('/lottery/drawRecords/index')])
    },
  )

  it.each([
    [{ errMsg: 'request:fail' }, '抽奖失败，请重试'],
    [{ errMsg: 'request:fail timeout' }, '抽奖超时，请稍后重试'],
    [{ body: { data: null } }, '抽奖结果为空'],
    [{ status: 400, body: { code: 400, msg: '活动已结束' } }, '活动已结束'],
  ])('stops at %j', async (answer, told) => {
    // Here the server has not counted the draw: 2 remain, so the failure is told as such and no
    // draw is gone.
    const lottery = await drawWith(answer)
    await pass(100)
    expect([phone.toasts, lottery.spin.spinning, lottery.remaining]).toEqual([[told], false, 2])
  })

  it.each(['draws again', 'leaves and comes back'])(
    'loses no draw without an answer to a viewer who %s',
    async (next) => {
      const lottery = await drawWith({ errMsg: 'request:fail' }, { hasCounted: true })
      const server = phone.server
      // Now the detail cannot be fetched either, so it stays open whether the first draw was
      // counted. The second attempt must fail with a toast and leave the old count of 2.
      phone.server = () => ({ errMsg: 'request:fail' })
      await pass(100)
      lottery.draw()
      await pass(100)
      expect([phone.toasts, lottery.remaining]).toEqual([['抽奖失败，请重试', '抽奖失败，请重试'], 2])

      // As soon as the server answers again, the fall from 2 to 1 shows that the draw was made.
      // Both ways end with "lost" and one POST in all, so no second draw was spent on finding out.
      phone.server = server
      if (next === 'draws again') lottery.draw()
      else lottery.comeBack()
      await pass(100)
      expect([lottery.result, lottery.remaining, lottery.spin.spinning]).toEqual(['lost', 1, false])
      expect(phone.requests.filter(({ method }) => method === 'POST')).toHaveLength(1)
    },
  )

  it('tells of a refusal although fewer draws are left, after others on another phone', async () => {
    const refusal = { status: 400, body: { code: 400, msg: '抽奖次数已用完' } }
    // The count falls here too, but the server answered with a refusal of its own. That message is
    // shown, and the lower count is not taken for a lost draw.
    const lottery = await drawWith(refusal, { hasCounted: true })
    await pass(100)
    expect([phone.toasts, lottery.remaining, lottery.result]).toEqual([['抽奖次数已用完'], 1, undefined])
  })
})

// Amounts come in hundredths: 880 shows as 8.8 and 550 as 5.5. A red packet is acted on by its own
// id 7, a coupon by its activity's id 8. A grant_time of "-" is no time, so date_created is shown
// in its place.
it.each([
  [
    { type: 'lottery', prize_type: 'RED_PACKET', id: 7, activity_id: 8, red_packet_amount: 880 },
    { typeLabel: '奖品', displayName: '8.8元红包', couponStatusText: '红包', statusText: '待提现', actionKey: '7' },
  ],
  [
    { type: 'lottery', prize_type: 'coupon', id: 7, activity_id: 8 },
    { actionType: 'claim', actionKey: '8' },
  ],
  [
    { type: 'coupon', id: 1, coupon_value: 550, claimed: true, coupon_status: 'used' },
    { displayName: '5.5元优惠券', actionType: 'none', couponStatusText: '已使用' },
  ],
  [
    { type: 'points', id: 1, points: 30, claimed: 'true', grant_time: '-', date_created: '2025-03-05 08:09:00' },
    { displayName: '30积分', statusText: '待领取', timeText: '03.05 08:09' },
  ],
])('lists the prize %j', (row, listed) => {
  // The row of an unlisted type and the null are added to each case to show that both are left
  // out.
  expect(toPrizeRecords({ data: [row, { type: 'gift' }, null] })).toMatchObject([listed])
})

it('lists draws that have an id', () => {
  // An explicit is_win of "0" outweighs a valid prize id. Without the flag the prize id 3 makes it
  // a win, and the row with id 0 is dropped.
  const rows = [
    { id: 1, prize_id: 3, is_win: '0', prize_type: 'gift' },
    { id: 2, prize_id: 3, prize_type: 'gift' },
    { id: 0 },
  ]
  expect(toDrawRecords(rows)).toMatchObject([
    { name: '谢谢参与', isWin: false, metaText: '' },
    { name: '奖品', isWin: true, metaText: '礼品' },
  ])
})

it('tells which activities can be started', () => {
  // The index serves as the id, so "Running" has id 0 and is still listed, while the empty record
  // is not. Case does not matter, and a status without a label of its own is shown in lower case
  // and cannot be started.
  const list = [...['Running', 'draft', 'closed', 'PAUSED', ''].map((status, id) => ({ id, status })), {}]
  const states = toMarketingActivities({ list }).map(({ state }) => `${state.label} ${state.startable}`)
  expect(states).toEqual(['进行中 true', '未开始 true', '已失效 false', 'paused false', '未知状态 false'])
})
