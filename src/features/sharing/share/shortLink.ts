import { copyAndSay } from '@/platform/clipboard'
import { confirm, hideLoading, showLoading, toast } from '@/platform/feedback'
import { createLogger } from '@/utils/logger'
import { createSceneCode, fetchShortLink, PERMANENT } from './sceneCodes'

const log = createLogger('shareTools')

async function offerToCopy(link: string) {
  const wanted = await confirm({ title: '短链生成成功', content: link || '短链缺失', confirmText: '复制' })
  if (wanted && link) await copyAndSay(link, '已复制到粘贴板', 'success')
}

/** Makes a lasting short link to a page and shows it for copying. Rejects only when the scene code is refused. */
export async function showShortLink(page: string) {
  showLoading()
  const scene = await createSceneCode(page, PERMANENT).finally(hideLoading)
  // A link without a code would open nothing.
  if (!scene) return toast('生成短链失败')

  try {
    showLoading()
    await offerToCopy(await fetchShortLink(scene).finally(hideLoading))
  } catch (error) {
    log.error('短链分享失败:', error)
    toast('生成短链失败')
  }
}
