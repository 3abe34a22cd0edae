import { device } from '@/platform/device'
import { DeviceError } from '@/platform/device/DeviceError'
import { alert, confirm, hideLoading, showLoading, toast, toastSuccess } from '@/platform/feedback'
import { downloadFile } from '@/platform/http'
import { ignoreApiError } from '@/utils/failure'

export async function offerToSavePicture(url: string) {
  if (!(await confirm({ title: '保存图片', content: '是否保存图片到相册？' }))) return

  showLoading('保存中...')
  const file = await downloadFile(url).catch(ignoreApiError)
  if (file?.status !== 200) {
    hideLoading()
    return toast('下载图片失败')
  }

  try {
    await device.album.save(file.filePath).finally(hideLoading)
    toastSuccess('保存成功')
  } catch (error) {
    const { code, message } = DeviceError.from(error)
    const denied = code === 'denied' || message.includes('auth deny')
    if (denied) await alert({ title: '提示', content: '需要授权访问相册才能保存图片' })
    else toast('保存失败')
  }
}
