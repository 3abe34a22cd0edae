/*
 * Checks how stores start from unusable stored data, how order targets merge a change, and how
 * video progress and error marks are found again. The user and video stores read storage as they
 * are created, so the first test fills it beforehand.
 */
import { expect, it, vi } from 'vitest'
import { phone } from '@testing/phone'
import { useRootStore } from '.'
import { useCreateRecordStore, useProductLinkStore } from './orderTargets'
import { useUserStore } from './user'
import { useVideoProgressStore } from './videoProgress'

it('starts empty when storage is corrupt or of the wrong type', () => {
  // Three kinds of bad data: a string in place of a record, text that does not parse, and an array
  // in place of a map.
  phone.storage.set('userinfo', '"text"').set('drugStore', '{broken').set('videoProgressMap', '[1]')
  expect(useUserStore()).toMatchObject({ userId: null, userRoles: [], userNickname: '' })
  expect(useRootStore()).toMatchObject({ phramcySetting: {}, userCross: false })
  expect(useVideoProgressStore().allVideoProgress).toEqual({})
})

it('assigns only the given parts that an order target has', () => {
  const record = useCreateRecordStore()
  record.SET_TARGET({ doctor: { id: 1 }, combo: { id: 2 }, isCustomized: true })
  // Null leaves the earlier doctor in place, while an empty object and false count as values and
  // replace what was there.
  record.SET_TARGET({ doctor: null, combo: {}, isCustomized: false })
  expect([record.target.doctor, record.target.combo, record.target.isCustomized]).toEqual([{ id: 1 }, {}, false])

  useProductLinkStore().SET_TARGET({ doctor: { id: 1 } })
  expect(useProductLinkStore().target).not.toHaveProperty('doctor')
})

it('keeps the progress of each period apart, and an error mark until midnight', async () => {
  vi.useFakeTimers({ now: new Date('2026-03-05T23:59:00+08:00') })
  const videos = useVideoProgressStore()
  await videos.setVideoProgress({ videoId: 1, periodId: 45, progress: 9 })
  // The ids 1 and '1', and the periods 45 and ' 45', lead to the same key "1:45".
  expect(await videos.getVideoProgress({ videoId: '1', periodId: ' 45' })).toMatchObject({ progress: 9, watchTime: 0 })
  expect(await videos.getVideoProgress(1)).toBeNull()

  await videos.setErrorReport(1)
  expect(await videos.checkErrorReportToday(1)).toBe(true)
  vi.advanceTimersByTime(60_000)
  expect(await videos.checkErrorReportToday(1)).toBe(false)
})
