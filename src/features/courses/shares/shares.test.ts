/*
 * Runs whole shares against a faked phone, a stubbed server and a fixed clock. Each case calls the
 * real share or composable, then checks which requests went out and what reached the share sheet,
 * a dialog or the broadcast. `serve` has to come before the work it answers, and work that waits
 * on timers goes through `settle`, since nothing else moves the fake clock on.
 */
import { phone } from '@testing/phone'
import { inPage } from '@testing/scope'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { ref, type ComponentPublicInstance } from 'vue'
import { device } from '@/platform/device'
import { storage } from '@/platform/storage'
import { shareEnrolmentFullChain, shareLessonFullChain } from './documentShares'
import { shareOaQrCode } from './posterShares'
import type { Share } from './share'
import { useTraineeShare } from './useTraineeShare'
import { useWindowDialog } from './useWindowDialog'

vi.mock('@/features/sharing/share/poster/cropImg', () => ({ cropImg: async () => 'cover.png' }))

const lesson = { id: 12, name: '控糖', live_type: 'volc' }
/**
 * Both methods are bare mocks, so opening the poster never fills in `posterImageUrl`.
 */
const neverReady = { open: vi.fn(), close: vi.fn(), posterImageUrl: '' }

const shareOf = (changes: Partial<Share>): Share => ({
  pharmacyId: 1,
  columnId: 2,
  sharerId: 4,
  period: { id: 101 },
  channel: 'other',
  stage: {
    proxy: {} as ComponentPublicInstance,
    posterData: ref({}),
    showPoster: ref(false),
    qrModalRef: ref(neverReady),
  },
  ...changes,
})

/** The server's `data` by a part of the address. */
function serve(answers: Record<string, unknown>) {
  // The first entry whose key occurs in the address wins, with the defaults ahead of new keys. A
  // test replaces a default by reusing its key, and an address without a match gets null as its
  // data.
  const all = Object.entries({ 'wxa/mapping': { id: 7 }, domain: { feishu_domain: 'https://reg.test' }, ...answers })
  phone.server = ({ url }) => ({ body: { data: all.find(([part]) => url.includes(part))?.[1] ?? null } })
}

const sentTo = (part: string) => phone.requests.filter(({ url }) => url.includes(part)).map(({ data }) => data)
/**
 * The clock has to move while the work is pending. Awaiting the work first would hang on its first
 * sleep.
 */
const settle = async <T>(work: Promise<T>) => (await Promise.all([work, vi.advanceTimersByTimeAsync(10_000)]))[0]

beforeEach(() => {
  // The validity of a pre-share is counted from now, so the 38 hours expected below hold only for
  // this moment.
  vi.useFakeTimers({ now: new Date('2025-03-01T09:00:00') })
  storage.set('Authorization', 'token')
  vi.spyOn(device.shareSheet, 'isAvailable').mockReturnValue(true)
})
afterEach(() => vi.useRealTimers())

describe('a full chain', () => {
  it('asks for no document when the enrolment has no lesson', async () => {
    const shareText = vi.spyOn(device.shareSheet, 'shareText').mockResolvedValue()
    serve({})
    await settle(
      shareEnrolmentFullChain(shareOf({ period: { id: 101, enroll_live_id: '00000000-0000-0000-0000-000000000000' } })),
    )
    // The code 7 that `serve` answers for the mapping has to come back as the scene in the link.
    expect(sentTo('wxa/mapping')).toMatchObject([{ value: 'pharmacy_id=1&pid=101&sharer_id=4&env=2' }])
    expect(shareText.mock.calls).toMatchObject([[{ link: 'https://reg.test?scene=7&env=2' }]])
  })

  it('of a lesson is not shared unwrapped', async () => {
    serve({ 'document/link': 'https://doc.test' })
    await expect(settle(shareLessonFullChain(shareOf({ lesson })))).rejects.toThrow('分享链接获取失败')
  })
})

it('shares the bare code of the service account when its poster never gets ready', async () => {
  const shareImage = vi.spyOn(device.shareSheet, 'shareImage').mockResolvedValue()
  // This download succeeds at once with code.png, the file that must reach `shareImage`.
  Object.assign(uni, {
    downloadFile({ success }: { success(file: object): void }) {
      success({ statusCode: 200, tempFilePath: 'code.png' })
      return { onProgressUpdate: vi.fn() }
    },
  })
  serve({ 'oa/qrcode': { qrcode: 'https://oa.test/code' } })
  await settle(shareOaQrCode(shareOf({})))
  expect(shareImage).toHaveBeenCalledWith('code.png')
})

it('offers a pre-share the hours to the end of its day, and never sends a validity that is no number', async () => {
  serve({})
  const dialog = inPage(() => useWindowDialog(() => Promise.resolve())).result
  const ahead = { ...lesson, live_status: '预分享', unlock_time: '2025-03-02 10:00' }
  // Not awaited here, because the promise settles only when the dialog closes.
  const terms = dialog.openShareTimeDialog(shareOf({}), ahead, 'both')
  await vi.advanceTimersByTimeAsync(0)
  // 15 hours are left of 1 March and 24 belong to 2 March, so 38 full hours fit in before
  // 23:59:59.
  expect(dialog.hours).toBe('38')

  for (const typed of ['abc', '1e999', '-1', '12']) {
    dialog.hours = typed
    await dialog.confirm()
  }
  // The first request loaded the saved times. Of the four inputs only "12" is saved, as the others
  // stop at the validity check and leave the dialog open.
  expect(sentTo('send/time').slice(1)).toMatchObject([{ period_id: '101', expire_at: 12 }])
  expect(await terms).toMatchObject({ hours: 12, window: { start_time: '2025-03-02T10:00:00+08:00' } })
})

it('broadcasts a card even when the user has left the picker, and then moves no page', async () => {
  serve({ student: [{ id: 1, union_id: 'u1' }] })
  storage.set('shareSheetItem', lesson)
  const { result: picker, leave } = inPage(() => useTraineeShare({ period_id: '101&live_id=9' }))
  await vi.advanceTimersByTimeAsync(0)
  picker.ticks.all = true
  const sending = picker.send()
  leave()
  await settle(sending)

  // The `&` and `=` inside the period id must arrive encoded, or they would add a `live_id`
  // parameter of their own.
  expect(sentTo('wxa/mapping')).toMatchObject([{ value: expect.stringMatching(/&campPeriod=101%26live_id%3D9$/) }])
  expect(sentTo('broadcast')).toMatchObject([{ union_ids: ['u1'], type: 1 }])
  expect(phone.navigations).toEqual([])
})
