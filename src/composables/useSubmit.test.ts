import { expect, it, vi } from 'vitest'
import { phone } from '@testing/phone'
import { inPage } from '@testing/scope'
import { ApiError } from '@/utils/failure'
import { useSubmit, type SubmitOptions } from './useSubmit'

function openForm(options: Partial<SubmitOptions<[]>> = {}) {
  vi.useFakeTimers()
  phone.pages.push({ route: 'form' })
  const send = vi.fn<() => Promise<unknown>>().mockResolvedValue(undefined)
  return { send, ...inPage(() => useSubmit({ send, doneText: '保存成功', leaveAfterMs: 1000, ...options })) }
}

it('can be sent again after a failure, and only once with success', async () => {
  const { send, result: form } = openForm()
  send.mockRejectedValueOnce(new ApiError('down')).mockResolvedValueOnce(false)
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

it('does not close a page that has come on top meanwhile', async () => {
  await openForm().result.run()
  phone.pages.push({ route: 'chat' })
  await vi.runAllTimersAsync()
  expect(phone.navigations).toEqual([])
})
