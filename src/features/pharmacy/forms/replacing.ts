import { confirm } from '@/platform/feedback'

/**
 * For an editor that sends back a whole record, and so would take back unseen what orders and colleagues have changed
 * since it was opened. The texts name what matters of it. Resolves with whether to save.
 */
export function askBeforeReplacing(opened: string) {
  let known = opened
  return async (name: string, stored: string, own: string) => {
    if (stored === known || stored === own) return true
    known = stored
    return confirm({ title: '提示', content: `${name}已更新为：${stored}。仍保存您填写的内容？` })
  }
}
