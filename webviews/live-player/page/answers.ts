import { asRecord, firstText, isRecord, unwrapRecord, type LooseRecord } from '@/utils/loose'

/** The answer's `data`; the answer itself when it has no such member. */
const dataOf = (answer: unknown) => (isRecord(answer) && 'data' in answer ? answer.data : answer)

/** The record of an answer, which some endpoints wrap twice. Any other shape counts as empty. */
export const pickApiPayload = (answer: unknown): LooseRecord => unwrapRecord(asRecord(dataOf(answer)))

/** The rows of an answer: its data, or the first list under one of `keys` in it. */
export function pickApiRows(answer: unknown, keys: string[] = []): LooseRecord[] {
  const data = dataOf(answer)
  const rows: unknown[] = [data, ...keys.map((key) => asRecord(data)[key])].find(Array.isArray) ?? []
  return rows.map(asRecord)
}

/** The words of a failed request, those of a time-out too. */
export const reasonOf = (error: unknown, fallback: string) =>
  firstText(asRecord(error).message, asRecord(error).msg, fallback)
