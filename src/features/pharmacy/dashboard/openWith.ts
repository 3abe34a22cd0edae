/*
 * Hands a saved spreadsheet to another app, for viewing or for sending on. Both functions are
 * chains of fallbacks: a failed attempt starts the next one, and a toast appears after the last
 * has failed.
 */
import { device } from '@/platform/device'
import { DeviceError } from '@/platform/device/DeviceError'
import { toast, toastSuccess } from '@/platform/feedback'
import { LONG_TOAST } from './useExport'

const XLSX = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet'

const offer = (action: 'view' | 'send', filePath: string) =>
  device.documents.offer({ action, filePath, mimeType: XLSX, title: '选择应用打开' })

export async function openInOffice(filePath: string) {
  try {
    // Viewing comes first, then sending, then a plain open, whose error alone reaches the `catch`
    // below.
    await offer('view', filePath)
      .catch(() => offer('send', filePath))
      .catch(() => device.documents.open(filePath))
  } catch (error) {
    if (error instanceof DeviceError) toast('文件已保存，请用 WPS/Office 打开', LONG_TOAST)
    else toastSuccess('文件已保存到本地')
  }
}

export async function sendToWechat(filePath: string) {
  const send = () => offer('send', filePath)
  if (!device.documents.canShare()) return send().catch(() => toast('当前环境不支持分享到微信'))
  await device.documents
    .share(filePath)
    .catch(send)
    .catch(() => toast('分享失败，请安装微信后重试'))
}
