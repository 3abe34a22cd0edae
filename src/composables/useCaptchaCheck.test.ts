/*
 * Checks the captcha's answer from tap to verdict: what is sent, what a refusal leaves behind, and
 * when a verdict no longer counts. `ask` prepares a server that accepts and a page with the given
 * answer typed in.
 */
import { expect, it, vi } from 'vitest'
import { phone } from '@testing/phone'
import { inPage } from '@testing/scope'
import { storage } from '@/platform/storage'
import { useCaptchaCheck } from './useCaptchaCheck'

function ask(answer: string) {
  storage.set('Authorization', 'bearer')
  phone.server = () => ({ body: { data: { id: 'solved' } } })
  const solved = vi.fn()
  const { result } = inPage(() => useCaptchaCheck({ captchaId: '7', phone: '13800000001' }, solved))
  // Assigning to the reactive result writes through to the composable's own `answer`.
  return { captcha: Object.assign(result, { answer }), solved }
}

it('sends one answer at a time, and no empty one', async () => {
  const { captcha, solved } = ask('')
  await captcha.check()
  expect(captcha.error).toBe('请输入计算结果')

  captcha.answer = '12'
  // The second call finds `checking` set and returns, so one request goes out.
  await Promise.all([captcha.check(), captcha.check()])
  expect(phone.requests.map(({ data }) => data)).toEqual([{ captcha_id: '7', answer: '12', phone: '13800000001' }])
  expect(solved.mock.calls).toEqual([['solved']])
})

it.each([
  [{ msg: '已过期' }, '已过期'],
  [{}, '答案错误，请重试'],
])('empties the field after the refusal %j and says %s', async (body, error) => {
  const { captcha } = ask('12')
  phone.server = () => ({ status: 400, body })
  await captcha.check()
  expect(captcha).toMatchObject({ answer: '', error, checking: false })
})

it('drops the verdict on a question that has been left', async () => {
  const { captcha, solved } = ask('12')
  const checked = captcha.check()
  // Clearing cancels the running check, so its answer arrives outdated and `onSolved` is not
  // called.
  captcha.clear()
  await checked
  expect(solved).not.toHaveBeenCalled()
})
