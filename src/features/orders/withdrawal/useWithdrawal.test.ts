import { phone } from '@testing/phone'
import { deferred, inPage } from '@testing/scope'
import { beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { device } from '@/platform/device'
import { DeviceError } from '@/platform/device/DeviceError'
import { useWithdrawal } from './useWithdrawal'

const page = vi.hoisted(() => ({ comeBack: () => {} }))
vi.mock('@/composables/usePageShow', () => ({ usePageReturn: (task: () => void) => (page.comeBack = task) }))

const reload = vi.fn(async () => {})
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)

beforeEach(() => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  reload.mockClear()
})

function start(data: object, transfer = Promise.resolve()) {
  vi.spyOn(device.merchantTransfer, 'requestMerchantTransfer').mockReturnValue(transfer)
  phone.server = () => ({ body: { data } })
  const { busy, withdraw } = inPage(() => useWithdrawal('course', { reload })).result
  void withdraw(9)
  return { busy, withdraw }
}

it.each([
  ['paid out by the server', { old_version: true }, undefined, 1500],
  ['confirmed in WeChat', {}, undefined, 2000],
  ['cancelled in WeChat', {}, new DeviceError('cancel'), 0],
])('stays locked until the screen has loaded again: %s', async (_, data, failure, delay) => {
  const { busy } = start(data, failure ? Promise.reject(failure) : Promise.resolve())
  if (delay) await pass(delay - 1)
  expect([busy.active, reload.mock.calls.length]).toEqual([true, 0])
  await pass(delay ? 1 : 0)
  expect([busy.active, reload.mock.calls.length]).toEqual([false, 1])
})

it('is released for a user who is back from WeChat without a report, but gives the report time to come', async () => {
  const report = deferred<void>()
  const { busy, withdraw } = start({}, report.promise)
  page.comeBack()
  await pass(5000)
  expect(busy.active).toBe(true)

  page.comeBack()
  await pass(1999)
  expect(busy.active).toBe(true)
  await pass(1)
  expect([busy.active, reload.mock.calls.length]).toEqual([false, 1])

  void withdraw(9)
  report.resolve()
  await pass(2000)
  expect([busy.active, reload.mock.calls.length]).toEqual([false, 2])
})
