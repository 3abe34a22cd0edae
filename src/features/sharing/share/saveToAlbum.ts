/*
 * Paints a picture and stores it in the album under one loading overlay, so that a failed painting
 * and a failed save reach the same catch. The caller gets a boolean and does not have to handle
 * either failure.
 */
import { device } from '@/platform/device'
import { DeviceError } from '@/platform/device/DeviceError'
import { toast, toastSuccess } from '@/platform/feedback'
import { offerAlbumSettings } from '@/platform/permissions'
import { withLoading } from '@/platform/withLoading'

/** Resolves with whether the album has the picture, which `paint` gives as a file. */
export async function saveToAlbum(paint: () => Promise<string>, failureText: string) {
  try {
    await withLoading(async () => device.album.save(await paint()), '保存中...')
    toastSuccess('保存图片成功', { duration: 2000 })
    return true
  } catch (failure) {
    // A cancelled save shows no message but still resolves with false.
    const { code, cancelled } = DeviceError.from(failure)
    if (code === 'denied') await offerAlbumSettings()
    else if (!cancelled) toast(failureText)
    return false
  }
}
