/*
 * Drives the paid consultation from the tap to the chat with a small server in memory and a mocked
 * WeChat, and checks that no fee is taken twice and no payment is lost. Each tap runs on a page of
 * its own, so what one tap leaves for the next goes through storage and the server's records. The
 * tests steer the server through `paid` and `refuse`, WeChat through its mock, and the chat
 * through `chatOpens`. Time is fake and moves only when it is advanced, which also runs the
 * payment polls.
 */
import { phone } from '@testing/phone'
import { deferred, inPage } from '@testing/scope'
import { beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { device } from '@/platform/device'
import type { PaymentService } from '@/platform/device/payment'
import { storage } from '@/platform/storage'
import { isSeatPaid } from './paidSeat'
import { usePaidConsultation } from './usePaidConsultation'

/**
 * Hoisted, because the mock below is moved above the imports and needs this object by then.
 * Calling `comeBack` plays the customer's return to the page registered last.
 */
const page = vi.hoisted(() => ({ comeBack: async () => {} }))
vi.mock('@/composables/usePageShow', () => ({ usePageReturn: (task: () => Promise<void>) => (page.comeBack = task) }))

const DAY_MS = 24 * 3_600_000

/** Whether each record on the server is paid; their ids count from 1. */
let paid: boolean[]
/** Answers the next request for money in the server's place. */
let refuse: (() => object) | undefined
/** Whether the customer allows the chat what it needs. */
let chatOpens: boolean
const wechat = vi.fn<PaymentService['request']>()
const saysNothing: PaymentService['request'] = (_, onSilence) => (onSilence(), new Promise(() => {}))

beforeEach(() => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  vi.spyOn(device.payment, 'request').mockImplementation(wechat)
  // By default WeChat reports success at once, while the server's record stays unpaid until a test
  // sets it.
  wechat.mockReset().mockResolvedValue()
  storage.set('Authorization', 'token')
  paid = []
  refuse = undefined
  chatOpens = true
  const { navigateTo } = uni
  uni.navigateTo = ((options: UniApp.NavigateToOptions) => {
    // Without this event the page is opened but the chat never stands open, so the noted
    // consultation is kept.
    if (chatOpens) options.events?.webChatOpened?.()
    return navigateTo(options)
  }) as typeof navigateTo
  phone.server = ({ url, method }) => {
    const id = Number(url.split('/').at(-1))
    if (url.includes('/pay/')) return (refuse?.() ?? { body: { data: { wechat: { timeStamp: '1' } } } }) as object
    // A POST creates a record: `push` gives the new length, so the first record gets id 1 and its
    // state is `paid[0]`.
    return { body: { data: method === 'POST' ? { id: paid.push(false) } : { id, is_pay: paid[id - 1] } } }
  }
})

/** On a page of its own, as after a return to the doctors. */
async function tap(ms = 30_000, person = 5) {
  const { startPaidConsultation } = inPage(() =>
    usePaidConsultation({ doctorId: '1', seatNo: '8001' }, () => {}),
  ).result
  // Not awaited, since a silent WeChat may never settle it. The default 30 seconds outlast the 20
  // polls of one second.
  void startPaidConsultation({ id: person, name: '李秀英' })
  await vi.advanceTimersByTimeAsync(ms)
}

const chatOf = (record: number) => expect.stringContaining(`record_id=${record}`)

it.each([{ status: 502 }, { status: 500, body: { code: 500 } }, { errMsg: 'request:fail' }])(
  'asks for no second payment after WeChat was silent and the server answered %j',
  async (failure) => {
    wechat.mockImplementation(saysNothing)
    await tap()
    refuse = () => failure
    await tap()
    refuse = undefined
    await tap()
    // Both WeChat calls are for record 1: these failures are no refusals, so the record stays
    // payable and the third tap takes it up again.
    expect([wechat.mock.calls.length, paid.length]).toEqual([2, 1])

    paid[0] = true
    await tap()
    expect([wechat.mock.calls.length, phone.navigations]).toEqual([2, [chatOf(1)]])
  },
)

it('keeps the doctor on the screen covered while it prepares what is to be paid', async () => {
  const { server } = phone
  const answer = deferred<void>()
  phone.server = async (request) => (await answer.promise, server(request))
  await tap()
  expect(uni.showLoading).toHaveBeenCalledWith(expect.objectContaining({ mask: true }))
  expect(uni.hideLoading).not.toHaveBeenCalled()
  answer.resolve()
  await vi.waitFor(() => expect(wechat).toHaveBeenCalled())
})

it('opens the chat once the customer comes back from paying, after a look into the app', async () => {
  wechat.mockImplementation(saysNothing)
  await tap()
  void page.comeBack()
  await vi.advanceTimersByTimeAsync(30_000)
  // A return without a payment opens nothing, and must not keep a later return from finding it.
  expect(phone.navigations).toEqual([])

  paid[0] = true
  void page.comeBack()
  await vi.advanceTimersByTimeAsync(30_000)
  expect([wechat.mock.calls.length, phone.navigations]).toEqual([1, [chatOf(1)]])
})

it('leads on who has paid, though WeChat reported it late and the server has not booked it', async () => {
  const report = deferred<void>()
  wechat.mockImplementation((_, onSilence) => (onSilence(), report.promise))
  await tap()
  report.resolve()
  await tap(5000)
  paid[0] = true
  await vi.advanceTimersByTimeAsync(30_000)
  expect([wechat.mock.calls.length, phone.navigations]).toEqual([1, [chatOf(1)]])
})

it('takes no second fee on the next day for a chat whose page has left again', async () => {
  wechat.mockImplementation(async () => void (paid[0] = true))
  chatOpens = false
  await tap()
  // The seat mark has run out by now. Only the noted record, found paid on the server, still leads
  // to the chat.
  await vi.advanceTimersByTimeAsync(DAY_MS)
  chatOpens = true
  await tap()
  expect([wechat.mock.calls.length, phone.navigations]).toEqual([1, [chatOf(1), chatOf(1)]])

  // The chat stood open this time, which used up the note, so this tap has to pay for a new
  // consultation.
  await vi.advanceTimersByTimeAsync(DAY_MS)
  await tap()
  expect(wechat).toHaveBeenCalledTimes(2)
})

it('makes a new record once nobody can pay the old one any more', async () => {
  wechat.mockImplementation(saysNothing)
  await tap()
  refuse = () => ({ status: 500, body: { code: 500 } })
  // The record is payable for two hours from the first tap. The first round comes after about 60.5
  // minutes and reuses it, the second after 121 and creates record 2. The failing requests do not
  // prolong the time.
  for (const records of [1, 2]) {
    await vi.advanceTimersByTimeAsync(3_600_000)
    await tap()
    expect(paid).toHaveLength(records)
  }
})

it('makes no new record while the server cannot say whether the old one is paid', async () => {
  wechat.mockImplementation(saysNothing)
  await tap()
  await vi.advanceTimersByTimeAsync(DAY_MS)
  paid[0] = true
  const { server } = phone
  // Fails one request and then puts the real answers back. That request asks whether record 1 is
  // paid, and the unknown answer keeps the record in use although its two hours are over.
  phone.server = (request) => ((phone.server = server), { errMsg: `request:fail ${request.url}` })
  await tap()
  expect([wechat.mock.calls.length, paid.length, phone.navigations]).toEqual([1, 1, [chatOf(1)]])
})

it('opens the chat of a consultation that the server refuses as paid already', async () => {
  refuse = () => {
    // Paid just as the request for money is refused, so the lookup before it still found the
    // record unpaid.
    paid[0] = true
    return { status: 400, body: { code: 400, msg: '该咨询已支付' } }
  }
  await tap()
  expect([wechat.mock.calls.length, phone.navigations]).toEqual([0, [chatOf(1)]])
})

it('asks for money with a new record once the server has refused the old one', async () => {
  // A refusal ends the time in which the record can be paid, so the next tap creates record 2
  // without waiting two hours.
  refuse = () => ({ status: 400, body: { code: 400, msg: '已失效' } })
  await tap()
  refuse = undefined
  wechat.mockImplementation(async () => void (paid[1] = true))
  await tap()
  expect(phone.navigations).toEqual([chatOf(2)])
})

it('lets the next tap in while the server has not heard of the payment, and opens the chat once', async () => {
  await tap(5000)
  // The reported payment has marked the seat before the server knows of it, so this tap enters by
  // that mark. The first tap's wait then finds the record entered and ends without a second chat.
  await tap(0)
  paid[0] = true
  await vi.advanceTimersByTimeAsync(30_000)
  expect([wechat.mock.calls.length, phone.navigations]).toEqual([1, [chatOf(1)]])
})

it('leaves nothing of a late payment to the next account', async () => {
  const report = deferred<void>()
  wechat.mockReturnValue(report.promise)
  await tap()
  // Stands for the sign-out. With the note gone, the late report is dropped before it can mark the
  // seat or show anything.
  storage.clear()
  report.resolve()
  await vi.advanceTimersByTimeAsync(30_000)
  expect([isSeatPaid(1, '8001'), phone.toasts, phone.navigations]).toEqual([false, [], []])
})
