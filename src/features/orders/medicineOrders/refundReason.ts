import type { RefundReason } from '@/api/types/order'
import { asRecord, asText, parseJson } from '@/utils/loose'

/** The reason that an order's page hands to an application as JSON text; an unreadable one counts as none. */
export function parseReason(json: string | undefined): Partial<RefundReason> {
  const { id, reason } = asRecord(parseJson(json))
  return { id: asText(id) || undefined, reason: asText(reason) || undefined }
}
