/*
 * Reads product records whose fields may be missing or come under several names, and turns them
 * into what the card shows. An answer is first reduced to a list, then to the product on screen,
 * then to a `ProductShowInfo`; a step without a usable product yields an empty list or undefined
 * instead of throwing.
 */
import type { ApiResult } from '@/api/types/common'
import type { LiveProductList, LiveProductRecord } from '@/api/types/liveProduct'
import { asList, asNumber, asRecord, firstText, isPresent } from '@/utils/loose'
import { centsToYuan, formatYuanAmount, type Yuan } from '@/utils/money'
import PACKAGE_MANAGE_DEMO_COVER from './default-cover.svg'

/** The product on screen, as the card shows it. */
export interface ProductShowInfo {
  product_id: string
  title: string
  image: string
  live_price: Yuan
  /** The list price. */
  price: Yuan
  sold_count: number
}

const WAN = 10_000

export const hasId = (product: LiveProductRecord | null | undefined) => isPresent(product?.id)

export function pickMallProductList(answer: ApiResult<LiveProductList> | undefined): LiveProductRecord[] {
  const { list, data } = asRecord(answer)
  // The first array found wins, even an empty one.
  return [list, data, asRecord(data).list, asRecord(data).data].find(Array.isArray) ?? []
}

/** The server was asked for the product on screen, so its first row counts even when no flag says so. */
export function pickOnScreenProduct(products: LiveProductRecord[]): LiveProductRecord | undefined {
  // `on_screen` decides when present, then `up_screen`; a record with neither counts as on screen.
  const flagged = products.filter(hasId).find((product) => product.on_screen ?? product.up_screen ?? true)
  return flagged ?? products.slice(0, 1).find(hasId)
}

export function pickCivilianCoverUrl({ cover, images }: LiveProductRecord) {
  // An empty cover gives way to the first image. Anything that is not text, or is blank after
  // trimming, ends in the default cover.
  const address = cover || asList(images)[0]
  return (typeof address === 'string' && address.trim()) || PACKAGE_MANAGE_DEMO_COVER
}

/**
 * The first count present is used, even when it is 0, and a negative one becomes 0.
 */
export const pickCivilianHotSalesCount = (product: LiveProductRecord) =>
  Math.max(asNumber(product.real_hot_count ?? product.real_sales ?? product.sold_count), 0)

export function toProductShowInfo(product: LiveProductRecord | undefined): ProductShowInfo | undefined {
  // Without an id there is no product to show, so the card stays empty.
  const product_id = firstText(product?.id)
  if (!product || !product_id) return undefined

  return {
    product_id,
    title: firstText(product.name, product.product_name, '商品'),
    image: pickCivilianCoverUrl(product),
    live_price: centsToYuan(product.live_price ?? product.sale_price),
    price: centsToYuan(product.original_price ?? product.sale_price),
    sold_count: pickCivilianHotSalesCount(product),
  }
}

/** At most two decimals, without trailing zeros. */
export const formatProductPrice = (yuan: Yuan) => String(Number(formatYuanAmount(yuan)))

export function formatProductHotCountDisplay(count: number) {
  if (!Number.isFinite(count) || count <= 0) return '0'
  if (count < WAN) return String(count)
  const units = count / WAN
  // Below 100,000 one decimal is kept, from there none: 15,000 gives 1.5 and 124,000 gives 12.
  // `Number` drops a trailing ".0", so 10,000 gives 1.
  return `${Number(units.toFixed(units >= 10 ? 0 : 1))}万`
}
