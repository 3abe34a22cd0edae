/*
 * Runs `pickImage` against a fake `uni` that stands for HarmonyOS and hands over a 5 MB photo of
 * 3000 by 4000 pixels, well above the 500,000 bytes from which shrinking starts. The later tests
 * replace one fake each, to reach a silent compression and a failed choice.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { phone } from '@testing/phone'
import { device } from './device'
import { pickImage } from './images'

type Callbacks = Pick<UniApp.CompressImageOptions, 'success' | 'fail'>

const compressImage = vi.fn(({ success }: UniApp.CompressImageOptions) => success?.({ tempFilePath: 'small.jpg' }))

beforeEach(() => {
  vi.spyOn(device.system, 'os').mockReturnValue('harmony')
  Object.assign(uni, {
    chooseImage: ({ success }: UniApp.ChooseImageOptions) =>
      success?.({ errMsg: '', tempFilePaths: ['photo.jpg'], tempFiles: [{ path: 'photo.jpg', size: 5e6 }] }),
    getImageInfo: ({ success }: Callbacks) => success?.({ width: 3000, height: 4000 } as never),
    getFileInfo: ({ success }: Callbacks) => success?.({ size: 3e5 } as never),
    compressImage,
  })
})

it('makes a large picture smaller on HarmonyOS, which does not do so itself', async () => {
  expect(await pickImage()).toEqual({ path: 'small.jpg', size: 3e5 })
  // Without `original` the widest is 1080, and the height follows in proportion: 4000 × 1080 /
  // 3000 = 1440.
  expect(compressImage.mock.calls[0]?.[0]).toMatchObject({ compressedWidth: 1080, compressedHeight: 1440 })
})

it('takes the picture as it is when its compression never answers', async () => {
  vi.useFakeTimers()
  // Neither callback runs, so only a timer can end the wait; the fake clock passes it at once.
  compressImage.mockImplementationOnce(() => undefined)
  const picked = pickImage()
  await vi.runAllTimersAsync()
  expect(await picked).toEqual({ path: 'photo.jpg', size: 5e6 })
})

it('names the formats that HarmonyOS can pick', async () => {
  // The failure is no cancellation, so on HarmonyOS it becomes a toast and an empty list, whose
  // first item is undefined.
  Object.assign(uni, { chooseImage: ({ fail }: Callbacks) => fail?.({ errMsg: 'chooseImage:fail' }) })
  expect(await pickImage()).toBeUndefined()
  expect(phone.toasts).toEqual(['请选择 JPG 或 PNG 图片'])
})
