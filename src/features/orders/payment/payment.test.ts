import { afterEach, describe, expect, it, vi } from 'vitest'
import { device } from '@/platform/device'
import { payment } from '@/platform/native/payment'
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
    expect(await payWithWechat(forApp)).toBe(outcome)
  })

  it('pays a signed record and refuses one without a time stamp', async () => {
    wechatThat(({ success }) => success?.({}))
    expect(await payWithWechat(signed)).toBe('success')
    expect(await payWithWechat({ ...signed, timestamp: '' })).toBe('failure')
    expect(await payWithWechat(null)).toBe('failure')
  })

  it('ends although WeChat never answers', async () => {
    vi.useFakeTimers()
    const returns = wechatThat(() => {})

    const abandoned = payWithWechat(forApp)
    returns.forEach((listener) => listener())
    await vi.runAllTimersAsync()
    expect(await abandoned).toBe('cancel')

    const neverStarted = payWithWechat(signed)
    await vi.runAllTimersAsync()
    expect(await neverStarted).toBe('failure')
    expect(returns.size).toBe(0)
  })
})
