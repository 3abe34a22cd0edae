import type { NewComplaint } from '@/api/types/complaint'
import { getAppDisplayName } from '@/common/editions'
import { asList, asRecord, asText, parseJson } from '@/utils/loose'
import { validationRules } from '@/utils/validationRules'
import { liveContextOf, type StepQuery } from './steps'

export interface ComplaintForm {
  reason: string
  /** Such as "goods-0" or "goods-other"; empty unless the reason came from the reason list. */
  reasonId: string
  phone: string
  description: string
  images: { url: string }[]
}

export const PHONE_LENGTH = 11

/** Restores the values saved while the user picked another order or reason. A `category` replaces the saved reason. */
export function restoreForm(savedJson: unknown, category?: string): ComplaintForm {
  const saved = asRecord(parseJson(savedJson))
  const reason = category || asText(saved.reason)
  return {
    reason,
    reasonId: reason === saved.reason ? asText(saved.reasonId) : '',
    phone: asText(saved.phone),
    description: asText(saved.description),
    images: asList(saved.images).map((image) => ({ url: asText(asRecord(image).url) })),
  }
}

/** What is wrong with the phone number, if anything. It may be left blank. */
export function phoneProblem(phone: string) {
  if (!phone.trim()) return undefined
  if (phone.length !== PHONE_LENGTH) return '手机号应为11位数字'
  return validationRules.phone.validate(phone) ? undefined : '请输入正确的手机号格式'
}

export const toNewComplaint = (form: ComplaintForm, query: StepQuery): NewComplaint => ({
  order_id: query.orderId ?? '',
  type: query.type === 'order' ? 'order' : 'violation',
  reason_id: form.reasonId,
  reason: form.reason,
  phone: form.phone.trim(),
  description: form.description,
  image_urls: form.images.map(({ url }) => url),
  report_type: form.reasonId.split('-')[0],
  app_name: getAppDisplayName(),
  ...liveContextOf(query),
})
