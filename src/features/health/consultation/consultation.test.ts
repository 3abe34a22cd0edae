/*
 * Checks the prescription rules, the choice of a person, the paid-seat mark and the payment poll
 * against a fake phone and a fake clock. Every test starts shortly before a midnight, which lets
 * the seat mark run out within minutes. The prescription rules are plain functions called
 * directly, while the other tests go through storage, the fake server or advanced time.
 */
import { phone } from '@testing/phone'
import { inPage } from '@testing/scope'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { emit } from '@/platform/events'
import { storage } from '@/platform/storage'
import { ApiError } from '@/utils/failure'
import { isSeatPaid, markSeatPaid } from './paidSeat'
import { diagnosisOf, refusalOf, type PrescriptionForm } from './prescription'
import { usePersonChoice } from './usePersonChoice'
import { waitForPayment } from './waitForPayment'

beforeEach(() => vi.useFakeTimers({ now: new Date(2026, 2, 5, 23, 50) }))
afterEach(() => vi.useRealTimers())

describe('a prescription request', () => {
  const form = (fields: Partial<PrescriptionForm>) => ({
    diseases: [],
    diseaseText: '',
    proofs: [],
    confirmed: true,
    ...fields,
  })
  const line = (is_rx: boolean | null, is_gongyu: boolean) => ({ quote_id: 1, num: 1, is_rx, is_gongyu })

  // The chip itself is dropped and the text comes last, whatever the order of choosing.
  it.each([
    ['头痛,发热,鼻炎', ['头痛', '其他', '发热']],
    ['头痛,发热', ['头痛', '发热']],
  ])('names %s, the text only while "其他" is chosen', (diagnosis, diseases) => {
    expect(diagnosisOf(form({ diseases, diseaseText: '鼻炎' }), ['头痛', '发热', '其他'])).toBe(diagnosis)
  })

  // No chips are offered here, so the text counts without "其他". In the first row the two flags sit
  // on different lines and still call for the ID number.
  it.each([
    ['含处方药，请补充身份证号', { diseaseText: '感冒' }, [line(true, false), line(false, true)]],
    ['请填写疾病', { diseases: ['其他'], diseaseText: ' ' }, [line(false, true)]],
    ['请先勾选确认事项', { diseases: ['感冒'], confirmed: false }, [line(false, true)]],
    [undefined, { diseaseText: '感冒' }, [line(null, false)]],
  ])('of a person without ID number is answered with %s', (refusal, fields, mediensList) => {
    const sheet = { mediensList, diagnosedDisease: [], info: {} }
    expect(refusalOf(form(fields), { id: 2, name: '张德福' }, sheet)).toBe(refusal)
  })
})

it('chooses who may have a prescription medicine, and then whoever has just been added', async () => {
  storage.set('Authorization', 'token')
  const persons = [{ id: 1 }, { id: 2, id_card: '330102195803120020' }]
  // A new array for each answer, so that pushing person 3 below cannot alter the list loaded
  // before, against which newcomers are recognised.
  phone.server = () => ({ body: { data: [...persons] } })
  const { result: choice } = inPage(() => usePersonChoice({ show: true, info: { type: 'RX' } }))
  await vi.waitFor(() => expect(choice.chosen?.id).toBe(2))
  persons.push({ id: 3 })
  emit('updateInfo')
  await vi.waitFor(() => expect(choice.chosen?.id).toBe(3))
})

it('a paid seat holds for that doctor and seat until midnight', () => {
  markSeatPaid(1, '8001')
  // Doctor 2 has no mark, and a missing mark must not match a missing seat number.
  expect([isSeatPaid(1, '8001'), isSeatPaid(1, '8009'), isSeatPaid(2, undefined)]).toEqual([true, false, false])

  vi.advanceTimersByTime(11 * 60_000)
  expect(isSeatPaid(1, '8001')).toBe(false)
  // The read above removed the mark, so this check has to follow it.
  expect(phone.storage.has('whetherPay_1')).toBe(false)
})

describe('waiting for the server to see a payment', () => {
  const outOfReach = () => Promise.reject(new ApiError('down'))

  // The last poll decides: false if the server still denies the payment, undefined if it fails. In
  // the last row poll 1 never settles, yet poll 2 runs a second later.
  it.each([
    [true, 3, async (poll: number) => (poll === 1 ? outOfReach() : poll === 3)],
    [false, 20, async () => false],
    [undefined, 20, outOfReach],
    [true, 2, (poll: number) => (poll === 1 ? new Promise<never>(() => {}) : Promise.resolve(true))],
  ])('ends with %s after %i polls', async (news, polls, answer) => {
    const isPaid = vi.fn(() => answer(isPaid.mock.calls.length))
    const waiting = waitForPayment(isPaid, () => true)
    await vi.advanceTimersByTimeAsync(30_000)
    expect([await waiting, isPaid.mock.calls.length]).toEqual([news, polls])
  })

  it('ends once nobody awaits it', async () => {
    const isPaid = vi.fn(outOfReach)
    const waiting = waitForPayment(isPaid, () => false)
    await vi.advanceTimersByTimeAsync(1000)
    await waiting
    expect(isPaid).not.toHaveBeenCalled()
  })
})
