import type { SaleStatus } from '@/api/types/medicine'

/** The server is also told a status's place in this list, so the order is fixed. */
export const SALE_STATUSES = [
  { id: 'retail', name: '零售' },
  { id: 'batch', name: '批发' },
  { id: 'out-of-stock', name: '缺货' },
  { id: 'booking', name: '预定' },
] as const satisfies { id: SaleStatus; name: string }[]

/** From 0; -1 for a code that this version does not know. */
export const saleStatusIndex = (code: unknown) => SALE_STATUSES.findIndex(({ id }) => id === code)

export const saleStatusName = (code: unknown) => SALE_STATUSES[saleStatusIndex(code)]?.name ?? ''
