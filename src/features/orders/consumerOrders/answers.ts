import type { ApiResult } from '@/api/types/common'
import { asRecord, firstText, isRecord } from '@/utils/loose'

/** The consumer-product server sends a record as `data`, or as the answer itself. */
export const recordOf = <T extends object>(answer: ApiResult<T>) =>
  (isRecord(answer.data) ? answer.data : asRecord(answer)) as Partial<T>

export const errorText = (error: unknown, fallback: string) =>
  firstText(asRecord(error).msg, asRecord(error).message, fallback)
