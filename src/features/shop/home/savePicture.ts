/*
 * Saves a picture to the phone's album once the customer agrees, after downloading or painting it.
 * Each outcome after that ends in a message, and the loading mask is taken down before it.
 */
import { device } from '@/platform/device'
import { DeviceError } from '@/platform/device/DeviceError'
import { alert, confirm, hideLoading, showLoading, toast, toastSuccess } from '@/platform/feedback'
import { downloadFile } from '@/platform/http'
import { ignore } from '@/utils/async'
import { ignoreApiError } from '@/utils/failure'

async function download(url: string) {
  const file = await downloadFile(url).catch(ignoreApiError)
  // An answer with another status may still have written a file, so only 200 counts.
  return file?.status === 200 ? file.filePath : undefined
}

/** `picture` is an address, or a function that paints a file, such as `toFile` of a `QrCanvas`. */
export async function offerToSavePicture(picture: string | (() => Promise<string>)) {
  if (!(await confirm({ title: '保存图片', content: '是否保存图片到相册？' }))) return

  showLoading('保存中...')
  const filePath = typeof picture === 'string' ? await download(picture) : await picture().catch(ignore)
  if (!filePath) {
    hideLoading()
    return toast(typeof picture === 'string' ? '下载图片失败' : '保存失败')
  }

  try {
    await device.album.save(filePath).finally(hideLoading)
    toastSuccess('保存成功')
  } catch (error) {
    const { code, message } = DeviceError.from(error)
    // A refusal is recognised by its code or by the platform's own wording, and gets an alert that
    // explains the permission instead of a brief toast.
    const denied = code === 'denied' || message.includes('auth deny')
    if (denied) await alert({ title: '提示', content: '需要授权访问相册才能保存图片' })
    else toast('保存失败')
  }
}
