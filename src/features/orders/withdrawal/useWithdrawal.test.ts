/*
 * Drives `useWithdrawal` on fake timers to check how long the screen stays locked and how often it
 * reloads. `start` sets the server's data and the promise that stands for WeChat's report, then
 * begins a withdrawal without awaiting it. From there a test moves time with `pass` and plays the
 * user's return with `page.comeBack`.
 */
import { phone } from '@testing/phone'
import { deferred, inPage } from '@testing/scope'
import { beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { device } from '@/platform/device'
import { DeviceError } from '@/platform/device/DeviceError'
import { useWithdrawal } from './useWithdrawal'

const page = vi.hoisted(() => ({ comeBack: () => {} }))
vi.mock('@/composables/usePageShow', () => ({ usePageReturn: (task: () => void) => (page.comeBack = task) }))

const reload = vi.fn(async () => {})
const onWithdrawn = vi.fn()
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)

beforeEach(() => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  reload.mockClear()
  onWithdrawn.mockClear()
})

function start(data: object, transfer = Promise.resolve()) {
  vi.spyOn(device.merchantTransfer, 'requestMerchantTransfer').mockReturnValue(transfer)
  phone.server = () => ({ body: { data } })
  const { busy, withdraw } = inPage(() => useWithdrawal('course', { reload, onWithdrawn })).result
  void withdraw(9)
  return { busy, withdraw }
}

// The last column is the wait before the reload. One millisecond earlier, at 1499 or 1999, the
// lock must still hold; a cancelled transfer has no timer and only needs its promises flushed.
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

it('asks the server again for what it has promised to pay out by itself', async () => {
  const { withdraw } = start({ old_version: true })
  await pass(1500)
  void withdraw(9)
  await pass(1500)
  expect([phone.requests.length, onWithdrawn.mock.calls.length]).toEqual([2, 2])
})

it('gives the screen free two seconds after a return without a report, and still follows the report', async () => {
  const report = deferred<void>()
  const { busy } = start({}, report.promise)
  await pass(60_000)
  expect(busy.active).toBe(true)

  // Giving the screen free does not forget the withdrawal, so a second return waits and reloads
  // once more.
  for (const looks of [1, 2]) {
    page.comeBack()
    await pass(2000)
    expect([busy.active, reload.mock.calls.length]).toEqual([false, looks])
  }

  // Here the return and the report start a two-second wait each. The report clears `release`, so
  // the wait of the return ends without a reload and the count is 3, not 4.
  page.comeBack()
  report.resolve()
  await pass(2000)
  expect([phone.toasts, onWithdrawn.mock.calls, reload.mock.calls.length]).toEqual([
    ['提现成功！'],
    [['transferred']],
    3,
  ])
})

it('waits for the newest withdrawal when an older one is reported meanwhile', async () => {
  const [older, newer] = [deferred<void>(), deferred<void>()]
  const { busy, withdraw } = start({}, older.promise)
  await pass(0)
  page.comeBack()
  await pass(2000)

  vi.mocked(device.merchantTransfer.requestMerchantTransfer).mockReturnValue(newer.promise)
  void withdraw(10)
  await pass(0)
  // The older withdrawal may clear only its own `release`. If it cleared the newer one's, the
  // return below would find nothing to end and the screen would stay locked.
  older.reject(new DeviceError('cancel'))
  await pass(0)
  expect(busy.active).toBe(true)
  page.comeBack()
  await pass(2000)
  expect(busy.active).toBe(false)
})

it('keeps the next withdrawal locked while it still asks for the one before', async () => {
  const report = deferred<void>()
  const { busy, withdraw } = start({}, report.promise)
  await pass(0)
  page.comeBack()
  await pass(2000)

  page.comeBack()
  await pass(1000)
  // The new request never gets as far as WeChat, so `release` still belongs to withdrawal 9 when
  // the return's wait ends. Calling it resolves that older promise only, and the lock of
  // withdrawal 10 holds.
  phone.server = () => deferred<never>().promise
  void withdraw(10)
  await pass(5000)
  expect(busy.active).toBe(true)
})
