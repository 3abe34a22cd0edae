/*
 * Numbers the couriers from 1 by place, so reordering changes ids.
 */
import type { ExpressCompany } from '@/api/types/afterSale'

const NAMES = ['顺丰速运', '中通快递', '圆通速递', '韵达快递', '申通快递', '京东物流', '邮政EMS', '极兔速递']

export const expressCompanies = NAMES.map((name, index): ExpressCompany => ({ id: index + 1, name }))
