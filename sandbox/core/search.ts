import { asText } from '@/utils/loose'

/** Whether one of the values contains the search text. A blank search matches everything. */
export function matches(search: unknown, ...values: unknown[]) {
  const text = asText(search).trim()
  return !text || values.some((value) => asText(value).includes(text))
}
