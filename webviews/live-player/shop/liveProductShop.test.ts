/*
 * Drives the shop's card and panel together against a faked bridge and a fake clock. A request
 * made through the bridge waits in `host.requests` until the test settles it by position, so a
 * test chooses the order in which answers arrive. Signals go in as `chatRow` events, and the
 * results are read from the card's state, the panel's lists, the toast text and the recorded
 * navigation.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import type { LiveRowSignals } from '@/api/types/liveChat'
import { ApiError } from '@/utils/failure'
import { createClock } from '../../shared/clock'
import { createEmitter } from '../../shared/emitter'
import { toastText } from '../../shared/feedback'
import { readLivePlayerQuery } from '../page/entry'
import type { RoomEvents } from '../page/events'
import { createRoomState } from '../room/state'
import { initLiveProductShop } from './liveProductShop'
import { toManageListRow } from './manageRow'

/**
 * Vitest moves `vi.mock` above the imports, so the object that its factory uses has to be hoisted
 * too.
 */
const host = vi.hoisted(() => ({
  requests: [] as { name: string; params: object; settle(answer: unknown): void }[],
  navigate: vi.fn(),
}))

vi.mock('../bridge', () => ({
  livePlayerNavigateTo: host.navigate,
  // The promise stays pending until `answer` settles it, which lets several requests be open at
  // once.
  liveAppRequest: (name: string, params: object) =>
    new Promise((settle) => host.requests.push({ name, params, settle })),
}))

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'warn').mockReturnValue()
  // The host and the toast text are shared by the tests in this file, so what one test leaves
  // behind would change the counts and texts of the next.
  host.requests.length = 0
  host.navigate.mockClear()
  toastText.value = ''
})

/**
 * A negative index counts from the end, so -1 is the newest request. An `Error` makes the request
 * reject; other values arrive wrapped as `{ data }`. Advancing by 0 ms lets the waiting promise
 * callbacks run before the test goes on.
 */
async function answer(index: number, data: unknown) {
  host.requests.at(index)?.settle(data instanceof Error ? Promise.reject(data) : { data })
  await vi.advanceTimersByTimeAsync(0)
}

function openShop({ manager = false, pharmacyId = '3' } = {}) {
  const room = createRoomState(readLivePlayerQuery('?live_id=1&status=live'))
  const events: RoomEvents = createEmitter((error) => expect.unreachable(String(error)))
  const context = { room, events, clock: createClock() }
  const shop = initLiveProductShop({
    ...context,
    checkIsLiveManager: () => manager,
    getPackageListPharmacyId: () => pharmacyId,
  })

  // The clock moves on 120 ms after the row, so timers due within that time have fired before the
  // next step.
  async function hear(signals: LiveRowSignals) {
    events.emit('chatRow', { id: 'row', ...signals }, false)
    await vi.advanceTimersByTimeAsync(120)
  }
  const screenChanged = () => hear({ liveProductOnScreen: { msgKey: '', payload: {} } })

  return { ...shop, room, hear, screenChanged }
}

describe('the card', () => {
  it('asks once for each signal, keeps to the latest answer and hides from a failure to the next answer', async () => {
    const { card, screenChanged } = openShop()
    for (let signal = 0; signal < 2; signal++) await screenChanged()
    expect(host.requests).toHaveLength(2)

    // The second request is answered first. The late answer to the first one must not put product
    // 1 in place of product 2.
    await answer(1, [{ id: 2 }])
    await answer(0, [{ id: 1 }])
    expect(card.state.productShowInfo?.product_id).toBe('2')

    await screenChanged()
    await answer(-1, new ApiError('down'))
    expect(card.state.productShowInfo).toBeUndefined()
    // Product 3 can only appear if a new request went out within these 12 seconds: settling the
    // failed request a second time would have no effect.
    await vi.advanceTimersByTimeAsync(12_000)
    await answer(-1, [{ id: 3 }])
    expect(card.state.productShowInfo?.product_id).toBe('3')
  })

  it('counts hot sales of its own product only, and moves the ribbon with card and badge', async () => {
    const { card, hear, screenChanged, getActivityRibbonShiftPx } = openShop()
    // No card is showing yet, so this count has no product to belong to and the shift is that of
    // an empty card.
    await hear({ liveProductHotUpdate: { msgKey: '', sold_count: 3 } })
    expect(getActivityRibbonShiftPx()).toBe(95)

    await screenChanged()
    await answer(0, [{ id: 7 }])
    // None of these may touch the card of product 7: a count for product 8, a negative count, a
    // text that is no number, and no count at all. The shift stays at 52, the value for a card
    // without a badge.
    for (const fields of [{ sold_count: 5, live_quote_id: 8 }, { sold_count: -1 }, { sold_count: 'many' }, {}]) {
      await hear({ liveProductHotUpdate: { msgKey: '', ...fields } })
    }
    expect([getActivityRibbonShiftPx(), card.state.pulsing]).toEqual([52, false])

    // A count written as text is accepted, and without a `live_quote_id` it belongs to the product
    // on the card.
    await hear({ liveProductHotUpdate: { msgKey: '', sold_count: '3' } })
    expect(card.state).toMatchObject({ productShowInfo: { sold_count: 3 }, pulsing: true })
    expect(getActivityRibbonShiftPx()).toBe(0)
  })
})

describe('the panel', () => {
  const row = toManageListRow({ id: 7 })

  it('gives a viewer the online products of the latest search', async () => {
    const { panel } = openShop()
    // Opening sends request 0 and the search sends request 1. Neither is awaited, because they
    // stay pending until answered below.
    void panel.openManageListPanel('live')
    void panel.lists.live.load(' 茶 ')
    // Product 2 is hidden and the third record has no id, so only product 1 is left for a viewer.
    // The older answer with product 3 then comes too late to replace it.
    await answer(1, [{ id: 1 }, { id: 2, hide_price: true }, { name: 'no id' }])
    await answer(0, [{ id: 3 }])

    expect(host.requests[0]?.params).not.toHaveProperty('name')
    expect(host.requests[1]?.params).toMatchObject({ name: '茶', is_online: true })
    expect(panel.lists.live).toMatchObject({ rows: [{ id: 1, name: '民品', stock: '-' }], loading: false })
  })

  it('loads nothing without a pharmacy', async () => {
    await openShop({ pharmacyId: '' }).panel.openManageListPanel('live')
    expect([toastText.value, host.requests]).toEqual(['缺少药店或直播信息', []])
  })

  it('reloads for a signal while it is open on the list that the signal names', async () => {
    const { panel, hear } = openShop({ manager: true })
    const refresh = (refreshPackage: boolean) =>
      hear({ liveQuoteListRefresh: { msgKey: '', refreshLive: true, refreshPackage } })
    // The panel is still closed, so this signal loads nothing. The next one names only the live
    // list while the package list is open, which leaves the opening's request as the only one.
    await refresh(true)
    void panel.openManageListPanel('package')
    await refresh(false)
    expect(host.requests).toHaveLength(1)

    await refresh(true)
    expect(host.requests.map(({ name }) => name)).toEqual(['getMallProduct', 'getMallProduct'])
  })

  it('imports once for a double tap, and is ready again after a refusal', async () => {
    const { panel } = openShop({ manager: true })
    void panel.openManageListPanel('package')
    await answer(0, [{ id: 7 }])
    void panel.onManageListAction('shelf', row)
    // The first tap is still on its way, so this one is dropped: one request for the list and one
    // for the import make 2.
    void panel.onManageListAction('shelf', row)
    await answer(1, new ApiError('', { msg: '商品已停售' }))
    expect([toastText.value, host.requests.length, panel.lists.package.rows[0]?.is_bind_live]).toEqual([
      '商品已停售',
      2,
      false,
    ])

    // The refusal has released the row, so the same tap sends a third request, and only its
    // success marks the row as imported.
    void panel.onManageListAction('shelf', row)
    await answer(2, null)
    expect([toastText.value, host.requests.length, panel.lists.package.rows[0]?.is_bind_live]).toEqual([
      '已导入',
      3,
      true,
    ])
  })

  // All four are refused before anything is sent, so the count stays at the 1 request that filled
  // the card. The row carries no screen flag itself; the first two refusals come from the card
  // showing product 7.
  it.each([
    ['offline', {}, '该商品正在上屏，请先下屏后再下架'],
    ['shelf', { is_bind_live: true }, '该商品正在上屏，请先下屏后再移除'],
    ['screen-on', { hide_price: true }, '请先上架'],
    ['pin', { id: 'x' }, '缺少商品信息'],
  ] as const)("refuses %s for the card's product with %j", async (action, fields, text) => {
    const { panel, screenChanged } = openShop({ manager: true })
    await screenChanged()
    await answer(0, [{ id: 7 }])
    await panel.onManageListAction(action, { ...row, ...fields })
    expect([toastText.value, host.requests.length]).toEqual([text, 1])
  })

  it('sells only during the live, while a cover always opens its product', () => {
    const { panel, room } = openShop({ manager: true })
    room.sessionStatus = 'ended'
    void panel.onManageListAction('grab', row)
    expect(toastText.value).toBe('直播未开始')

    // The cover works although the live has ended. Only the live list passes the live id on, so
    // the package list's query holds just the product id.
    for (const mode of ['package', 'live'] as const) {
      void panel.openManageListPanel(mode)
      void panel.onManageListAction('cover', row)
    }
    expect(host.navigate.mock.calls.map(([, query]) => query)).toEqual([{ id: '7' }, { id: '7', live_id: '1' }])
  })
})
