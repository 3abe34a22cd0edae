import { ApiError } from '@/utils/failure'

/** Fails a load that lacks its id or its record, so that the page offers nothing to save. */
export function required<T>(value: T | null | undefined): T {
  if (!value) throw new ApiError('')
  return value
}
