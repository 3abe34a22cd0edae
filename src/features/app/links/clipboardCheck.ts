import { device } from '@/platform/device'
import { confirm } from '@/platform/feedback'
import { createLogger } from '@/utils/logger'
import { openSceneCode } from './sceneCode'
import { isOwnCode, parseCodeFromKouling, parseEnvTagFromKouling } from './shareCode'

const log = createLogger('checkClipboard')

/** Offers to open the share code on the clipboard. One that is declined or fails stays there, to be offered again. */
export async function checkClipboard() {
  // A browser would ask for permission every time that the clipboard is read.
  if (device.system.os() === 'web') return
  const text = await device.clipboard.read().catch((error: unknown) => log.info('读取剪贴板失败', error))
  if (typeof text === 'string') await processClipboardData(text)
}

/** The codes that are being asked about or opened. The app may come to the front many times meanwhile. */
const inHand = new Set<string>()

async function processClipboardData(text: string) {
  const code = parseCodeFromKouling(text)
  if (!code) return log.info('未找到匹配的编码')
  if (inHand.has(code) || isOwnCode(code)) return
  inHand.add(code)
  try {
    if (!(await confirm({ title: '发现剪贴板内容', content: '是否打开对应页面？' }))) return
    await openSceneCode(code, parseEnvTagFromKouling(text))
    await device.clipboard.write('')
  } catch (error) {
    log.warn('解码或跳转失败', error)
  } finally {
    inHand.delete(code)
  }
}
