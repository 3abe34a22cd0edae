import type { AddressRecord } from '@/api/types/address'
import type { MedicineOrderRecord, OrderLine } from '@/api/types/order'
import { asList, asNumber } from '@/utils/loose'

const typeOf = ({ medicine }: OrderLine) => medicine?.type?.toUpperCase()

/** The package of a priced order, with its items told apart. */
export function packageOf({ items }: MedicineOrderRecord) {
  const line = items?.[0] ?? {}
  const contents = asList(line.set_items).map((item) => ({
    ...item,
    medicine: item.medicine ?? undefined,
    is_rx: typeOf(item) === 'RX',
  }))
  const isMedicine = (item: OrderLine) => typeOf(item) === 'RX' || typeOf(item) === 'OTC'
  const groups = [
    { title: '中成药', items: contents.filter(isMedicine) },
    { title: '非药品', items: contents.filter((item) => !isMedicine(item)) },
  ]
  return {
    line,
    groups: groups.filter((group) => group.items.length),
    needsPrescription: contents.some(({ is_rx }) => is_rx),
    /** The server is sent the number of the package's products, not of packages. */
    ordered: [{ num: contents.reduce((sum, { num }) => sum + asNumber(num), 0), quote_id: Number(line.id) }],
  }
}

export const newestOf = (addresses: AddressRecord[]) => [...addresses].sort((a, b) => Number(b.id) - Number(a.id))[0]
