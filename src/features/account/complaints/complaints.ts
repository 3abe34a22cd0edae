import type { ComplaintRecord } from '@/api/types/complaint'
import { asRecord, asText, parseJson } from '@/utils/loose'

export const COMPLAINT_DETAIL_PATH = '/pages/mine/subPackages/myComplain/complainDetail'

export const isHandled = (status?: string) => status === '已处理'

const FIELDS = ['status', 'type', 'reason', 'desc', 'order_code', 'date_created', 'date_updated', 'result'] as const

/** The row that the list handed over as JSON text. Anyone can write a link, so only texts are taken from it. */
export function readComplaint(json?: string): Partial<ComplaintRecord> {
  const row = asRecord(parseJson(json))
  return Object.fromEntries(FIELDS.map((field) => [field, asText(row[field])]))
}
