/*
 * Registers a package at the chosen price and hands the buyer's path out as a WeChat card, a
 * poster with a code, or a copied link. All three ways start with `register` and end early when it
 * gives no path. What they throw goes to `ignoreApiError`, so a page can call them without a catch
 * of its own.
 */
import { ref } from 'vue'
import type { PackageRecord } from '@/api/types/packages'
import { getEnvSystemId } from '@/common/environments'
import { getCurrentPharmacyId } from '@/common/pharmacyStorage'
import { tryRequest } from '@/common/request'
import { settings } from '@/common/settings'
import { SalesPath } from '@/features/sales/paths'
import { copyOrderAppLink, createOrderAppCode, fetchOrderApp } from '@/features/sharing/miniProgram/orderApp'
import { defaultSharePicture } from '@/features/sharing/share/defaultPictures'
import { generate } from '@/features/sharing/share/generate'
import { openPoster, type PosterHost } from '@/features/sharing/share/poster/stage'
import { device } from '@/platform/device'
import { toast } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { ignoreApiError } from '@/utils/failure'
import { createLogger } from '@/utils/logger'
import { asNumber } from '@/utils/loose'
import { withQuery } from '@/utils/url'

const log = createLogger('productLink')

/**
 * Shares a package at the representative's own price. Every share registers a shared package of its own, and the page is
 * covered meanwhile: that price is final.
 */
export function useLinkSharing(goods: () => PackageRecord, poster: PosterHost) {
  const pharmacy_live_id = getCurrentPharmacyId()
  // Read once, during setup: the package must be loaded by then, and a later change of `goods()`
  // does not alter the price.
  const price = ref(asNumber(goods().price))
  const cover = () => goods().image?.[0]?.url

  /** Gives the path of the buyer's view, without a leading "/". */
  async function register() {
    const { id, pharmacy_id = '' } = goods()
    const answer = await generate(() =>
      tryRequest('sharePackage', { quote_id: Number(id), quote_num: 1, price: price.value }),
    )
    // Without an answer this ends with no message of its own; an answer that lacks the new
    // package's id gets the toast.
    if (!answer) return
    if (!answer.data) return toast('生成失败')
    const pairs = { pharmacy_id, package_id: answer.data, price: price.value }
    // `slice(1)` drops the slash that `SalesPath` entries start with; `shareCard` puts it back for
    // the card.
    return withQuery(SalesPath.sharedPackage.slice(1), { ...pairs, env_systeam: getEnvSystemId(), pharmacy_live_id })
  }

  async function shareCard() {
    const path = await register()
    const ids = path && (await generate(fetchOrderApp))
    if (!ids) return
    // The outcome of the share goes only to the log, so a failed one shows the user nothing here.
    // The cover's address gets `?width=60` added as it stands, which suits only an address without
    // a query.
    await device.wechat
      .shareMiniProgram({
        id: ids.orgId || settings.sales.orderMiniProgramId,
        path: `/${path}`,
        webUrl: settings.sales.productLinkWebPage,
        title: goods().title ?? '',
        imageUrl: cover() ? `${cover()}?width=60` : defaultSharePicture,
        preview: (storage.get('apiHeader') || 'pro') !== 'pro',
      })
      .then(
        () => log.info('分享成功'),
        (error) => log.warn('分享失败', error),
      )
  }

  async function sharePoster() {
    const path = await register()
    const qrUrl = path && (await createOrderAppCode(path))
    // The poster's host is checked after the requests, since it has to exist at the moment the
    // poster opens.
    if (!qrUrl || !poster.value) return
    const name = goods().title || '产品分享'
    await openPoster({ cover: cover(), name, qrUrl, qrAsSunCodeImage: true }, poster.value.stage)
  }

  async function copyLink() {
    const path = await register()
    if (path) await copyOrderAppLink(path, '已复制到剪贴板', 'success')
  }

  return {
    price,
    shareCard: () => shareCard().catch(ignoreApiError),
    sharePoster: () => sharePoster().catch(ignoreApiError),
    copyLink: () => copyLink().catch(ignoreApiError),
  }
}
