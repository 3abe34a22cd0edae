import { device } from './device'
import { toastError, toastSuccess } from './feedback'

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
