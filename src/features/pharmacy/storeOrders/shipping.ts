/*
 * Guesses the courier from a tracking number, and prepares the parcels of an order for one-click
 * shipping. `parcelsOf` gives the editable rows, and `weightVolumes` turns what was typed into the
 * units sent.
 */
import type { OrderLine } from '@/api/types/order'
import { hasPackage } from '@/features/orders/medicineOrders/lines'
import { asNumber } from '@/utils/loose'
import { preciseCalc } from '@/utils/money'

/** Longer prefixes first. */
const EXPRESS_PREFIXES = [
  ['HTKY', '百世快递'],
  ['JDKY', '京东快递'],
  ['YZPY', '邮政快递包裹'],
  ['DBL', '德邦快递'],
  ['ZTO', '中通快递'],
  ['STO', '申通快递'],
  ['EMS', '邮政EMS'],
  ['SF', '顺丰速运'],
  ['YT', '圆通速递'],
  ['YD', '韵达快递'],
  ['TT', '天天快递'],
  ['ZT', '中铁快运'],
  ['77', '中通国际'],
  ['99', '韵达国际'],
  ['12', '申通国际'],
] as const

/** "" when no prefix matches. */
export function expressCompanyFromNumber(trackingNumber: string) {
  // Typed or pasted numbers may have spaces or small letters: " sf1402" is matched as SF1402.
  const number = trackingNumber.trim().toUpperCase()
  return EXPRESS_PREFIXES.find(([prefix]) => number.startsWith(prefix))?.[1] ?? ''
}

export type Parcel = ReturnType<typeof parcelsOf>[number]

/** What one-click shipping asks of each line, in kilograms and cubic metres as typed. */
export const parcelsOf = (lines: OrderLine[]) =>
  lines.map(({ id, medicine }) => ({
    quote_id: id,
    title: medicine?.medicine_name || '填写发货信息',
    weight: hasPackage(lines) ? '' : '1',
    volume: '',
  }))

/**
 * Kilograms become grams and cubic metres become cubic centimetres: 1.15 gives 1150 and 0.002
 * gives 2000. A volume left empty is sent as 0.
 */
export const weightVolumes = (parcels: Parcel[]) =>
  parcels.map(({ quote_id, weight, volume }) => ({
    quote_id,
    weight: preciseCalc(asNumber(weight), 1000, '*'),
    volume: preciseCalc(asNumber(volume), 1_000_000, '*'),
  }))
