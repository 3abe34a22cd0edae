import type { Id } from '@/api/types/common'
import type { WriteOffCode } from '@/api/types/coupon'
import { asRecord, firstText, parseJson } from '@/utils/loose'

export const couponCodeText = (couponId: Id) =>
  JSON.stringify({ type: 'coupon', code: String(couponId) } satisfies WriteOffCode)

/** Undefined for a text that is no write-off code. The type may be one that this version does not know. */
export function readWriteOffCode(text: string) {
  const fields = asRecord(parseJson(text.trim()))
  const type = typeof fields.type === 'string' ? fields.type.trim() : ''
  const code = fields.code === 0 ? '' : firstText(fields.code)
  return type && code ? { type, code } : undefined
}
