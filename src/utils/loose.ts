// Readers for data of uncertain shape. Apply them where an answer or a message comes in, so that templates see clean types.

export type LooseRecord = Record<string, unknown>

export const isRecord = (value: unknown): value is LooseRecord =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

export const isPresent = <T>(value: T): value is NonNullable<T> => value !== null && value !== undefined

export const asRecord = (value: unknown): LooseRecord => (isRecord(value) ? value : {})

export function asList<T>(value: readonly T[] | null | undefined): T[]
export function asList(value: unknown): unknown[]
export function asList(value: unknown): unknown[] {
  return Array.isArray(value) ? value : []
}

/** A text or a number as text; anything else gives "", never "undefined" or "[object Object]". */
export function asText(value: unknown): string {
  if (typeof value === 'string') return value
  return typeof value === 'number' && Number.isFinite(value) ? String(value) : ''
}

/** A finite number or a numeric text as a number; anything else gives the fallback. */
export function asNumber(value: unknown, fallback = 0): number {
  const text = asText(value).trim()
  return text && Number.isFinite(Number(text)) ? Number(text) : fallback
}

/** The server and page queries write "yes" in four ways. */
export const isTrue = (value: unknown) => value === true || value === 1 || value === 'true' || value === '1'

/** The first value that is not blank, as trimmed text. */
export const firstText = (...values: unknown[]) => values.map((value) => asText(value).trim()).find(Boolean) ?? ''

export const sameId = (a: unknown, b: unknown) => asText(a) !== '' && asText(a) === asText(b)

/** The parsed value, or undefined for anything that is not JSON text. */
export function parseJson(text: unknown): unknown {
  if (typeof text !== 'string') return undefined
  try {
    return JSON.parse(text)
  } catch {
    return undefined
  }
}

/** Some endpoints wrap their record in a second `data`. */
export function unwrapRecord<T extends object>(data: T | { data: T } | null | undefined): Partial<T> {
  const outer = asRecord(data)
  return (isRecord(outer.data) ? outer.data : outer) as Partial<T>
}

/** The same for a list of records. */
export function unwrapRows<Row extends object>(data: Row[] | null | undefined): Row[]
export function unwrapRows(data: unknown): LooseRecord[]
export function unwrapRows(data: unknown) {
  return asList(isRecord(data) ? data.data : data).filter(isRecord)
}
