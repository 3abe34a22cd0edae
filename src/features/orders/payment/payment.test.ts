import { afterEach, describe, expect, it, vi } from 'vitest'
import { device } from '@/platform/device'
import { payment } from '@/platform/native/payment'
import { system } from '@/platform/native/system'
import { toPaymentRequest } from './paymentRequest'
import { payWithWechat } from './payWithWechat'

const signed = { timestamp: 1700, nonce_str: 'n', package: 'p', pay_sign: 's' }
const forApp = { ...signed, appid: 'a', partnerid: 'm', prepay_id: 'id' }
const inPage = { timeStamp: '1700', nonceStr: 'n', package: 'p', signType: 'MD5', paySign: 's' }

it('picks the parameter set by the fields of the record', () => {
  expect(toPaymentRequest(forApp)).toEqual({
    provider: 'wxpay',
    orderInfo: { appid: 'a', noncestr: 'n', package: 'p', partnerid: 'm', prepayid: 'id', timestamp: 1700, sign: 's' },
  })
  expect(toPaymentRequest({ ...signed, prepay_id: 'id' })).toEqual(inPage)
  expect(toPaymentRequest(signed)).toEqual(inPage)
  expect(toPaymentRequest({ ...inPage, signType: 'RSA' })).toEqual({ ...inPage, signType: 'RSA' })
})

describe('on a phone', () => {
  const pay = (wechat: Parameters<typeof payWithWechat>[0]) => payWithWechat(wechat, async () => false)

  function wechatThat(behave: (options: UniApp.RequestPaymentOptions) => void) {
    const returns = new Set<() => void>()
    vi.spyOn(device.payment, 'request').mockImplementation(payment.request)
    Object.assign(uni, {
      requestPayment: behave,
      onAppShow: (listener: () => void) => returns.add(listener),
      offAppShow: (listener: () => void) => returns.delete(listener),
    })
    return returns
  }

  afterEach(() => vi.useRealTimers())

  it.each([
    ['requestPayment:fail canceled', 'cancel'],
    ['requestPayment:fail [payment微信:-2]', 'cancel'],
    ['requestPayment:fail [payment微信:-1]General errors', 'failure'],
  ])('reads %j as %s', async (errMsg, outcome) => {
    wechatThat(({ fail }) => fail?.({ errMsg }))
    expect(await pay(forApp)).toBe(outcome)
  })

  it('pays a signed record and refuses one without a time stamp', async () => {
    wechatThat(({ success }) => success?.({}))
    expect(await pay(signed)).toBe('success')
    expect(await pay({ ...signed, timestamp: '' })).toBe('failure')
    expect(await pay(null)).toBe('failure')
  })

  it.each([
    ['the server has the payment at the second asking', [false, true], 'success'],
    ['the server has none', [false, false, false], 'cancel'],
    ['the server is out of reach', [], 'unknown'],
  ])('when WeChat stays silent and %s', async (_, answers, outcome) => {
    vi.useFakeTimers()
    const returns = wechatThat(() => {})
    const paying = payWithWechat(forApp, async () => answers.shift() ?? Promise.reject(new Error('down')))
    returns.forEach((listener) => listener())
    await vi.runAllTimersAsync()
    expect([await paying, returns.size]).toEqual([outcome, 0])
  })

  it('takes a success that WeChat reports late', async () => {
    vi.useFakeTimers()
    const returns = wechatThat(({ success }) => setTimeout(() => success?.({}), 7000))
    const paying = pay(forApp)
    returns.forEach((listener) => listener())
    await vi.runAllTimersAsync()
    expect(await paying).toBe('success')
  })

  it('hands HarmonyOS the order as text', async () => {
    vi.spyOn(system, 'os').mockReturnValue('harmony')
    const requestPayment = vi.fn(({ success }: UniApp.RequestPaymentOptions) => success?.({}))
    wechatThat(requestPayment)
    await pay(forApp)
    expect(requestPayment.mock.calls[0]?.[0]).toMatchObject({
      provider: 'wxpay',
      orderInfo: expect.stringContaining('"prepayid":"id"'),
    })
  })
})
