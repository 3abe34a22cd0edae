import type { DeliveryAddress, Region } from '@/api/types/address'
import { asRecord, asText } from '@/utils/loose'

export const regionText = (regions: readonly Region[]) => regions.map(({ name }) => name).join(' ')

/** Older records hold the region as a list of names. */
const fieldText = (value: unknown) => (Array.isArray(value) ? value.join(' ') : asText(value))

/** The four fields of a stored address, as texts; empty ones without an address. */
export function deliveryAddressOf(stored?: unknown): DeliveryAddress {
  const { name, phone, region, address } = asRecord(stored)
  return { name: asText(name), phone: asText(phone), region: fieldText(region), address: asText(address) }
}

/** Only the fields that the server recognised, so that blanks do not wipe what has been typed. */
export const recognisedFields = (found: unknown): Partial<DeliveryAddress> =>
  Object.fromEntries(Object.entries(deliveryAddressOf(found)).filter(([, value]) => value))

export const trimmedAddress = (address: DeliveryAddress) => ({ ...address, region: address.region.trim() })

/** An optional address must be either complete or empty; this finds one that is neither. */
export function isPartlyFilled(address: DeliveryAddress) {
  const filled = Object.values(deliveryAddressOf(address)).map((text) => text.trim() !== '')
  return filled.includes(true) && filled.includes(false)
}
