/*
 * Checks the figure and export helpers with plain calls, then runs the export composable against a
 * mocked download. In the last test the clock is faked and the file is a promise that the test
 * settles itself, so the order of time-out and completion is fixed. That test has to begin without
 * a current pharmacy and without a token, because its first two starts are expected to be refused
 * for lack of them.
 */
import { phone } from '@testing/phone'
import { deferred, inPage } from '@testing/scope'
import { afterEach, expect, test, vi } from 'vitest'
import { setCurrentPharmacy } from '@/common/pharmacyStorage'
import { device } from '@/platform/device'
import { storage } from '@/platform/storage'
import { splitAddress } from '@/utils/url'
import { EXPORT_KINDS, exportRequest, type ExportOrder } from './exportRequest'
import { funnelFigures, numberText, overviewFigures, panelFigures } from './figures'
import { useExport } from './useExport'

/**
 * The range ends in the February of a leap year, so a correct end date is the 29th.
 */
const ORDER: ExportOrder = { kind: EXPORT_KINDS[0], rhythm: '每月', range: { start: '2023-12', end: '2024-02' } }

afterEach(() => void vi.useRealTimers())

test.each([
  [undefined, '0'],
  ['', '0'],
  ['12.50', '12.5'],
  [0.3333, '0.33'],
  ['71%', '71%'],
])('the figure %j shows as %j', (value, text) => expect(numberText(value)).toBe(text))

test('figures before and after an answer', () => {
  const values = (figures: { value: unknown }[]) => figures.map(({ value }) => value)
  expect(values(panelFigures().spending)).toEqual(['0', '0'])
  // Amounts arrive in fen: 250 becomes "2.50". The absent field counts as 0 and shows "0.00",
  // unlike the plain "0" before an answer.
  expect(values(panelFigures({ today_consume_amount: 250 }).spending)).toEqual(['2.50', '0.00'])
  expect(overviewFigures()[0]?.value).toBe('')
  // With source "mp" the plain `watch_count` of 9 is passed over, and the decimals of 4.567 are
  // kept.
  expect(values(funnelFigures({ watch_count: 9, mp_watch_count: 4.567 }, 'mp')).slice(0, 2)).toEqual(['4.567', '0'])
})

test('an export covers whole months and prefixes the token once', () => {
  setCurrentPharmacy({ id: 3 })
  storage.set('Authorization', 'Bearer abc')
  const { url, header, fileName } = exportRequest(ORDER)
  const { path, query } = splitAddress(url)
  expect(path).toContain('/live/3/dashboard/v2/manager/stat/export')
  // The first 23 characters reach to the milliseconds, so whatever follows them is not compared.
  expect([query.start_time, query.end_time].map((time) => time?.slice(0, 23))).toEqual([
    '2023-12-01T00:00:00.000',
    '2024-02-29T23:59:59.000',
  ])
  expect(header).toMatchObject({ Authorization: 'Bearer abc', pharmacyid: 3, platform: 4 })
  expect(fileName).toMatch(/^经销商统计_每月_\d{4}-\d\d-\d\d\.xlsx$/)
})

test('one download runs at a time, and a completion after the time-out is ignored', async () => {
  vi.useFakeTimers()
  const file = deferred<{ status: number; filePath: string }>()
  const abort = vi.fn()
  const download = vi.spyOn(device.documents, 'download').mockReturnValue({ finished: file.promise, abort })
  const { result: exports } = inPage(useExport)

  await exports.start(ORDER)
  setCurrentPharmacy({ id: 3 })
  await exports.start(ORDER)
  storage.set('token', 'abc')
  // Left unawaited, so that the next start meets a running download and is dropped without a
  // toast.
  const running = exports.start(ORDER)
  await exports.start(ORDER)
  // The sleep settles before the file does, so the race ends as a time-out and "late.xlsx" is not
  // taken over.
  vi.advanceTimersByTime(60_000)
  file.resolve({ status: 200, filePath: 'late.xlsx' })
  await running

  expect([download, abort].map(({ mock }) => mock.calls.length)).toEqual([1, 1])
  expect(exports).toMatchObject({ busy: { active: false }, filePath: '' })
  expect(phone.toasts).toEqual(['缺少药店信息', '请先登录', '导出超时，数据量过大请缩小日期范围'])
})
