/*
 * Tests the whole path of a payment, from the server's record to WeChat's answer, with the real
 * native payment module over a mocked `uni.requestPayment`. Each test scripts two parties:
 * `requestPayment` plays WeChat, and the answers given to `payWith` play the server. Fake timers
 * run through the waits between checks. The results to watch are the returned boolean, the toasts
 * and the number of times WeChat was opened.
 */
import { phone } from '@testing/phone'
import { deferred } from '@testing/scope'
import { afterEach, beforeEach, describe, expect, it, onTestFinished, vi } from 'vitest'
import { device } from '@/platform/device'
import { payment } from '@/platform/native/payment'
import { system } from '@/platform/native/system'
import { storage } from '@/platform/storage'
import { ApiError } from '@/utils/failure'
import { pay } from './pay'
import { toPaymentRequest } from './paymentRequest'

const order = { package: 'p', appid: 'a', partnerid: 19, prepay_id: 'id' }
const forApp = { ...order, timestamp: 1700, nonce_str: 'n', pay_sign: 's' }

// The record may spell its fields with underscores or in camel case; both give the same request,
// with the numbers 19 and 1700 turned into text.
it.each([forApp, { ...order, timeStamp: 1700, nonceStr: 'n', paySign: 's' }])('gives WeChat texts alone', (record) => {
  expect(toPaymentRequest(record)).toEqual({
    provider: 'wxpay',
    orderInfo: {
      appid: 'a',
      noncestr: 'n',
      package: 'p',
      partnerid: '19',
      prepayid: 'id',
      timestamp: '1700',
      sign: 's',
    },
  })
})

describe('paying', () => {
  // Listeners for the app coming back into view; calling them plays the user's return from WeChat.
  const returns = new Set<() => void>()
  const requestPayment = vi.fn<(options: UniApp.RequestPaymentOptions) => void>()
  const answered = { data: { wechat: forApp } }
  const request = vi.fn<() => Promise<typeof answered>>()
  const refuse = (errMsg: string) => (options: UniApp.RequestPaymentOptions) => options.fail?.({ errMsg })

  let order = 0
  const isPaid = vi.fn<() => Promise<boolean>>()

  /** Pays the test's order. The answers are the server's to "is it paid?"; after the last one it is out of reach. */
  const payWith = (...answers: boolean[]) => payBill(`order:${order}`, answers)
  function payBill(bill: string, answers: boolean[]) {
    // Once the answers are used up each check rejects, which `findPayment` turns into undefined
    // rather than "not paid".
    isPaid.mockReset().mockImplementation(async () => answers.shift() ?? Promise.reject(new ApiError('down')))
    return pay({ bill, request, isPaid })
  }

  beforeEach(() => {
    vi.useFakeTimers()
    // A new bill for each test, because `pay` remembers handed-over bills for as long as its
    // module lives; a reused one would bring an extra check.
    order++
    returns.clear()
    request.mockReset().mockResolvedValue(answered)
    requestPayment.mockReset().mockImplementation(({ success }) => success?.({}))
    vi.spyOn(device.payment, 'request').mockImplementation(payment.request)
    Object.assign(uni, {
      requestPayment,
      onAppShow: (listener: () => void) => returns.add(listener),
      offAppShow: (listener: () => void) => returns.delete(listener),
    })
  })
  afterEach(() => vi.useRealTimers())

  it('asks for no money that an earlier attempt has brought, and looks for none before there was one', async () => {
    for (const errMsg of ['requestPayment:fail cancel', 'requestPayment:fail [payment微信:-1]General errors']) {
      requestPayment.mockImplementationOnce(refuse(errMsg))
      expect([await payWith(), isPaid.mock.calls.length]).toEqual([false, errMsg.endsWith('cancel') ? 0 : 1])
    }
    // The cancelled attempt forgot the bill, so the second did not ask beforehand; its one check
    // followed the refusal. That refusal left the bill remembered, so this third attempt finds the
    // money first and WeChat stays at 2 openings.
    expect([await payWith(true), requestPayment.mock.calls.length]).toEqual([true, 2])
  })

  it.each([
    [true, []],
    [false, ['取消支付']],
  ])('asks the server once WeChat has refused: paid %s', async (paid, toasts) => {
    requestPayment.mockImplementation(refuse('requestPayment:fail [payment微信:-1]General errors'))
    expect(await payWith(paid)).toBe(paid)
    expect(phone.toasts).toEqual(toasts)
  })

  // With no record to hand over, a single check of the server decides the result, and WeChat is
  // not opened either way.
  it('asks the server once it has refused the payment itself', async () => {
    request.mockRejectedValue(new ApiError('订单已支付'))
    expect(await payWith(true)).toBe(true)
    expect(await payWith(false)).toBe(false)
    expect(requestPayment).not.toHaveBeenCalled()
  })

  it('does not open WeChat on another page', async () => {
    const answer = deferred<typeof answered>()
    request.mockReturnValueOnce(answer.promise)
    const paying = payWith()
    await vi.waitFor(() => expect(request).toHaveBeenCalled())
    // The page changes while the request is still under way, so its answer arrives on the wrong
    // page and `pay` rejects.
    phone.pages.push({ route: 'pages/another' })
    answer.resolve(answered)
    await expect(paying).rejects.toThrow(ApiError)
    expect(requestPayment).not.toHaveBeenCalled()
  })

  it('keeps the page covered until WeChat opens', async () => {
    const answer = deferred<typeof answered>()
    request.mockReturnValueOnce(answer.promise)
    // WeChat never answers here, so the cover can only have gone because the preparation ended,
    // not the payment.
    requestPayment.mockImplementation(() => {})
    void payWith()
    await vi.advanceTimersByTimeAsync(0)
    expect([vi.mocked(uni.showLoading).mock.calls.length, vi.mocked(uni.hideLoading).mock.calls.length]).toEqual([1, 0])
    answer.resolve(answered)
    await vi.waitFor(() => expect(requestPayment).toHaveBeenCalled())
    expect(uni.hideLoading).toHaveBeenCalled()
  })

  // Three times "not paid" gives the same warning as no answer at all, since the server may book
  // the money later; 取消支付 would invite a second payment.
  it.each([
    ['the server has the payment at the second asking', [false, true], true, []],
    ['the server has none yet', [false, false, false], false, ['暂未查到支付结果，请勿重复支付']],
    ['the server is out of reach', [], false, ['暂未查到支付结果，请勿重复支付']],
  ])('when WeChat stays silent and %s', async (_, answers, paid, toasts) => {
    // The listeners are called while WeChat is being opened, so they must be registered before
    // that. The final size of 0 shows that they are also removed.
    requestPayment.mockImplementation(() => returns.forEach((listener) => listener()))
    const paying = payWith(...answers)
    await vi.runAllTimersAsync()
    expect([await paying, phone.toasts, returns.size]).toEqual([paid, toasts, 0])
  })

  /** WeChat reports the payment so long after the user's return. */
  const reportAfter = (ms: number) =>
    requestPayment.mockImplementation(({ success }) => {
      returns.forEach((listener) => listener())
      setTimeout(() => success?.({}), ms)
    })

  it('takes a success that WeChat reports late', async () => {
    // Three checks span 4 seconds, and the third "not paid" would settle the result. For a report
    // at 7 seconds to win, the first check must start no sooner than 3 seconds after the return.
    reportAfter(7000)
    const paying = payWith(false, false, false)
    await vi.runAllTimersAsync()
    expect(await paying).toBe(true)
  })

  it('takes nothing again that WeChat has reported as paid, for a day or until the server has booked it', async () => {
    await payWith()
    // The report outweighs both a "not paid" and an unreachable server: each attempt returns true
    // with a toast, and WeChat is not opened again.
    for (const answers of [[false], []]) expect(await payWith(...answers)).toBe(true)
    expect([phone.toasts, requestPayment.mock.calls.length]).toEqual([['支付结果确认中', '支付结果确认中'], 1])
    expect(await payWith(true)).toBe(true)

    // A report counts only while it is younger than a day, so at 24 hours it has expired. The
    // server is still asked first, and its "not paid" lets WeChat open a second time.
    vi.setSystemTime(Date.now() + 24 * 3_600_000)
    await payWith(false)
    expect(requestPayment).toHaveBeenCalledTimes(2)
  })

  it('remembers a report that comes after it was given up', async () => {
    reportAfter(60_000)
    const paying = payWith(false, false, false)
    // By 30 seconds the checks are over and the result is false. The report at 60 seconds can't
    // change that, but it is still stored, which keeps the next attempt from charging again.
    await vi.advanceTimersByTimeAsync(30_000)
    expect(await paying).toBe(false)
    await vi.runAllTimersAsync()
    expect(storage.get('paid_in_wechat')).toEqual({ [`order:${order}`]: expect.any(Number) })
  })

  it('takes no answer of HarmonyOS for an earlier payment that WeChat has left without one', async () => {
    const os = vi.spyOn(system, 'os').mockReturnValue('harmony')
    onTestFinished(() => os.mockRestore())
    const unanswered: UniApp.RequestPaymentOptions[] = []
    requestPayment.mockImplementationOnce((options) => void unanswered.push(options))
    const silent = payWith(false, false, false)
    await vi.advanceTimersByTimeAsync(0)

    // The second payment's answer also calls the first one's callback. Only `another` may be noted
    // as paid, or the silent order would pass for paid without any money.
    requestPayment.mockImplementationOnce((options) => [...unanswered, options].forEach(({ success }) => success?.({})))
    // This also resets the shared `isPaid`, so later checks of the silent payment are rejected; it
    // ends as false with either kind of answer.
    expect(await payBill('another', [])).toBe(true)
    await vi.runAllTimersAsync()
    expect([await silent, storage.get('paid_in_wechat')]).toEqual([false, { another: expect.any(Number) }])
  })

  it('hands HarmonyOS the order as text', async () => {
    vi.spyOn(system, 'os').mockReturnValue('harmony')
    await payWith()
    // The other systems get `orderInfo` as an object, as in the first test; here it must be JSON
    // text.
    expect(requestPayment.mock.calls[0]?.[0]).toMatchObject({
      provider: 'wxpay',
      orderInfo: expect.stringContaining('"prepayid":"id"'),
    })
  })
})
