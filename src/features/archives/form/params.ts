import type { Id } from '@/api/types/common'
import { asRecord, asText, parseJson } from '@/utils/loose'

/** The query `params` of the archive form, as JSON text. */
export interface ArchivePackageParams {
  /** The archive. */
  shareId: Id
  /** "详情", "修改" or "复制". */
  type: string
  /** "客服" or "医生". It only chooses the buttons: the server decides who may do what. */
  role: string
  phone_user_id?: Id
  avatar?: string
  historyPage?: string
}

/** Undefined when the text names no archive. */
export function readParams(text?: string): ArchivePackageParams | undefined {
  const { shareId, type, role, phone_user_id } = asRecord(parseJson(text))
  if (!asText(shareId)) return undefined
  return { shareId: asText(shareId), type: asText(type), role: asText(role), phone_user_id: asText(phone_user_id) }
}
