/*
 * Makes the link behind a representative's service code and the names shown beside it.
 * createServiceCode turns every outcome into a link or a message: it stops early without a sharer,
 * then has createLink register the home page as a permanent scene and join that scene to the
 * configured domain.
 */
import type { UserRecord } from '@/api/types/user'
import { getCurrentPharmacyId } from '@/common/pharmacyStorage'
import { fetchDomain, memberLoginLink } from '@/features/sharing/share/appLinks'
import { createSceneCode, PERMANENT } from '@/features/sharing/share/sceneCodes'
import { alert, toast } from '@/platform/feedback'
import { withLoading } from '@/platform/withLoading'
import { createLogger } from '@/utils/logger'
import { firstText } from '@/utils/loose'
import { maskPhone } from '@/utils/phone'

const log = createLogger('custoService/qrcode')

/** How the code's page names the representative. */
export function identityOf(user: UserRecord | null) {
  // The two ids prefer different fields: with id 7 and phone_user_id 9, shownId is 9 and sharerId
  // is 7.
  const { name, nick_name, nickname, account, phone, phone_number, id, phone_user_id, wechat_user_id } = user ?? {}
  return {
    name: firstText(name, nick_name, nickname, account, maskPhone(phone || phone_number)),
    shownId: firstText(phone_user_id || id || wechat_user_id),
    sharerId: firstText(id || phone_user_id),
  }
}

async function createLink(sharerId: string) {
  const home = `pages/index/index?sharer_id=${sharerId}&pharmacy_id=${getCurrentPharmacyId()}`
  const scene = await createSceneCode(home, PERMANENT)
  // Returning undefined, here and below, makes createServiceCode show its own message besides this
  // one.
  if (!scene) return void toast('生成映射失败')

  const domain = await fetchDomain('feishu_domain')
  if (!domain) return void alert({ content: 'feishuDomain网址未配置' })
  return memberLoginLink(domain, scene)
}

/** The link to the member landing page, or the message to show in its place. */
export async function createServiceCode(sharerId: string): Promise<{ link?: string; message?: string }> {
  if (!sharerId) return { message: '请先登录' }
  try {
    const link = await withLoading(() => createLink(sharerId), '生成中...')
    return link ? { link } : { message: '生成链接失败' }
  } catch (error) {
    // Failures end here, so callers need no catch.
    log.warn('loadShareQrCode', error)
    return { message: '生成失败，请稍后重试' }
  }
}
