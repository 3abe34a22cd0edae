import { device } from './device'
import { toast, toastError, toastSuccess, type ToastOptions } from './feedback'

/** Copies a text, tells the user how it went, and resolves with whether it worked. `what` names the text. */
export async function copyText(text: string, what = '') {
  try {
    await device.clipboard.write(text)
    toastSuccess(`${what}复制成功`, { duration: 2000 })
    return true
  } catch {
    toastError('复制失败', { duration: 2000 })
    return false
  }
}

/** `copyText` for a page that has its own words for a success. */
export const copyAndSay = (text: string, doneText: string, icon?: ToastOptions['icon']) =>
  device.clipboard.write(text).then(
    () => toast(doneText, { icon }),
    () => toast('复制失败'),
  )
