/*
 * Runs a form against a `send` whose outcome each test sets, and reads the toasts and navigations
 * that the phone double records. Fake timers stand in for the wait before the page leaves.
 */
import { expect, it, vi } from 'vitest'
import { phone } from '@testing/phone'
import { deferred, inPage } from '@testing/scope'
import { ApiError } from '@/utils/failure'
import { usePageShow } from './usePageShow'
import { useSubmit, type SubmitOptions } from './useSubmit'

// With the module mocked, the callback that `useSubmit` registers can be taken from the mock's
// calls and run by hand as a page show.
vi.mock('./usePageShow')

function openForm(options: Partial<SubmitOptions<[]>> = {}) {
  vi.useFakeTimers()
  phone.pages.push({ route: 'form' })
  const send = vi.fn<() => Promise<unknown>>().mockResolvedValue(undefined)
  return { send, ...inPage(() => useSubmit({ send, doneText: '保存成功', leaveAfterMs: 1000, ...options })) }
}

it('can be sent again after a failure, and only once with success', async () => {
  const { send, result: form } = openForm()
  send.mockRejectedValueOnce(new ApiError('down')).mockResolvedValueOnce(false)
  // Of each pair of taps only the first sends. The first pair fails, the second gets `false`, the
  // third succeeds, and `done` stops the fourth: three calls.
  for (let tap = 0; tap < 4; tap++) await Promise.all([form.run(), form.run()])
  await vi.runAllTimersAsync()
  expect([send.mock.calls.length, phone.toasts, phone.navigations]).toEqual([3, ['保存成功'], ['back']])
})

it.each([
  [{ check: () => '请输入名字' }, '请输入名字'],
  [{ source: { loading: true, failed: false } }, '加载中，请稍候'],
  [{ source: { loading: false, failed: true } }, '加载失败，请重试'],
])('sends nothing with %j', async (options, text) => {
  const { send, result: form } = openForm(options)
  await form.run()
  expect([send.mock.calls, phone.toasts]).toEqual([[], [text]])
})

it.each([0, 1000])('leaves a covered page once it shows again, and only once (%d ms)', async (leaveAfterMs) => {
  const { send, result: form } = openForm({ leaveAfterMs })
  const saved = deferred<void>()
  send.mockReturnValueOnce(saved.promise)
  const run = form.run()
  phone.pages.push({ route: 'chat' })
  saved.resolve()
  await run
  await vi.runAllTimersAsync()
  expect(phone.navigations).toEqual([])

  phone.pages.pop()
  const [[onShow] = []] = vi.mocked(usePageShow).mock.calls
  await onShow?.()
  // The first show has settled the leave that was owed, so this one must not go back again.
  await onShow?.()
  expect(phone.navigations).toEqual(['back'])
})
