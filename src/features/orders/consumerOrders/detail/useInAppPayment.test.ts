/*
 * Tests paying for an order inside the app, with a simulated server and a replaced payment call of
 * the device. It covers the successful path up to the order list, and the failures after which the
 * customer can try again.
 */
import { beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { phone } from '@testing/phone'
import { inPage } from '@testing/scope'
import { device } from '@/platform/device'
import { DeviceError } from '@/platform/device/DeviceError'
import { storage } from '@/platform/storage'
import { useInAppPayment } from './useInAppPayment'

vi.mock('@/composables/usePageShow')

const payable = { pay_methods: 'app_wechat', wechat: { timeStamp: '1' } }

/**
 * The server gives the same data to each request. The spy is reset first so that calls from an
 * earlier test do not count, and it rejects only when a failure is passed.
 */
function openPayment(data: object, failure?: DeviceError) {
  phone.server = () => ({ body: { data } })
  const wechat = vi.spyOn(device.payment, 'request').mockReset()
  wechat.mockImplementation(() => (failure ? Promise.reject(failure) : Promise.resolve()))
  const { result: payment, leave } = inPage(() => useInAppPayment({ id: () => '7', productId: () => '801' }))
  onTestFinished(leave)
  return { payment, wechat }
}

beforeEach(() => {
  storage.set('token', 'signed-in')
  storage.set('Authorization', 'signed-in')
})

it('pays once however often it is tapped, and then opens the consumer-product orders', async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const { payment, wechat } = openPayment(payable)

  // Two taps overlap and a third comes after the payment is done; together they may reach the
  // device just once.
  await Promise.all([payment.start(), payment.start()])
  await payment.start()
  expect(wechat).toHaveBeenCalledOnce()
  expect(phone.toasts).toEqual(['支付成功'])

  // The order list opens after a delay, which the fake clock skips.
  await vi.advanceTimersByTimeAsync(1200)
  expect(phone.navigations).toEqual(['navigateTo /pages/mine/myOrders/index'])
  expect(storage.get('orderListMode')).toBe('civilian')
})

// In turn: no payment method, a method without its parameters, and a payment cancelled by the
// customer. Each shows one toast and leaves the payment neither active nor paid.
it.each([
  [{}, undefined, ['暂无可用支付方式']],
  [{ ...payable, wechat: {} }, undefined, ['支付参数异常']],
  [payable, new DeviceError('requestPayment:fail cancel'), ['取消支付']],
])('stays payable after %j and %s', async (data, failure, toasts) => {
  const { payment } = openPayment(data, failure)
  await payment.start()
  expect(phone.toasts).toEqual(toasts)
  expect(payment).toMatchObject({ active: false, isPaid: false })
})
