/*
 * Asks the user first, then obtains a local file by download or by painting and stores it in the
 * album under a loading overlay. A missing file comes back as false and gets its own message,
 * while a failure of the album itself throws and is sorted into a denial or a general failure.
 */
import { device } from '@/platform/device'
import { DeviceError } from '@/platform/device/DeviceError'
import { alert, confirm, toast, toastSuccess } from '@/platform/feedback'
import { tryDownload } from '@/platform/http'
import { withLoading } from '@/platform/withLoading'
import { ignore } from '@/utils/async'

export interface SaveWording {
  downloadFailed: string
  explainDenial(): Promise<unknown>
}

const USUAL_WORDING: SaveWording = {
  downloadFailed: '下载图片失败',
  explainDenial: () => alert({ title: '提示', content: '需要授权访问相册才能保存图片' }),
}

/** `picture` is an address, or a function that paints a file, such as `toFile` of a `QrCanvas`. */
export async function offerToSavePicture(picture: string | (() => Promise<string>), wording = USUAL_WORDING) {
  if (!(await confirm({ title: '保存图片', content: '是否保存图片到相册？' }))) return

  async function save() {
    // A painter's rejection is swallowed here, so it ends as a missing file and not in the catch
    // below.
    const filePath = typeof picture === 'string' ? await tryDownload(picture) : await picture().catch(ignore)
    if (filePath) await device.album.save(filePath)
    return Boolean(filePath)
  }

  try {
    if (await withLoading(save, '保存中...')) toastSuccess('保存成功')
    else toast(typeof picture === 'string' ? wording.downloadFailed : '保存失败')
  } catch (error) {
    const { code, message } = DeviceError.from(error)
    // Either sign is enough: the code, or "auth deny" in the message.
    const denied = code === 'denied' || message.includes('auth deny')
    if (denied) await wording.explainDenial()
    else toast('保存失败')
  }
}
