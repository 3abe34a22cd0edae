/*
 * Checks how `wechat.authorize` settles around the user's return to the app, and how a mini
 * program's path is handed over. The fake `uni` keeps its app-show listeners in `returns`, so a
 * test plays the return by calling them.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { wechat } from './wechat'

const returns = new Set<() => void>()

beforeEach(() => {
  vi.useFakeTimers()
  returns.clear()
  Object.assign(uni, {
    onAppShow: (listener: () => void) => returns.add(listener),
    offAppShow: (listener: () => void) => returns.delete(listener),
  })
})

it('counts a sign-in as cancelled when the user comes back and WeChat stays silent', async () => {
  Object.assign(uni, { login: vi.fn() })
  // Attached before the clock moves, so that the rejection finds a handler when it comes.
  const authorizing = expect(wechat.authorize()).rejects.toMatchObject({ cancelled: true })
  await vi.advanceTimersByTimeAsync(60_000)
  returns.forEach((listener) => listener())
  await vi.advanceTimersByTimeAsync(5000)
  await authorizing
  expect(returns.size).toBe(0)
})

it('takes the code that comes a moment after the return', async () => {
  Object.assign(uni, {
    // Due after 2000 ms, while the listeners run at once: the return alone must not cancel.
    login: ({ success }: UniApp.LoginOptions) => setTimeout(() => success?.({ code: 'c' } as UniApp.LoginRes), 2000),
  })
  const authorizing = wechat.authorize()
  returns.forEach((listener) => listener())
  await vi.runAllTimersAsync()
  expect(await authorizing).toEqual({ code: 'c' })
})

it('hands over the path of a mini program without its leading slash', async () => {
  const share = vi.fn(({ success }: UniApp.ShareOptions) => success?.({}))
  Object.assign(uni, { share })
  await wechat.shareMiniProgram({ id: 'gh_1', path: '/pages/a?id=1', title: '', imageUrl: '' })
  expect(share.mock.calls[0]?.[0].miniProgram).toMatchObject({ id: 'gh_1', path: 'pages/a?id=1' })
})
