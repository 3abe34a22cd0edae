import { copyAndSay } from '@/platform/clipboard'
import { confirm, toast } from '@/platform/feedback'
import { createLogger } from '@/utils/logger'
import { generate } from './generate'
import { createSceneCode, fetchShortLink, PERMANENT } from './sceneCodes'

const log = createLogger('shareTools')

async function offerToCopy(link: string) {
  const wanted = await confirm({ title: '短链生成成功', content: link || '短链缺失', confirmText: '复制' })
  if (wanted && link) await copyAndSay(link, '已复制到粘贴板', 'success')
}

/** Makes a lasting short link to a page and shows it for copying. Rejects when the scene code is refused. */
export async function showShortLink(page: string) {
  const scene = await generate(() => createSceneCode(page, PERMANENT), '')
  // A link without a code would open nothing.
  if (!scene) return toast('生成短链失败')

  const fetchLink = () =>
    fetchShortLink(scene).catch((error: unknown) => {
      log.error('短链分享失败:', error)
      toast('生成短链失败')
    })
  const link = await generate(fetchLink, '')
  if (link !== undefined) await offerToCopy(link)
}
