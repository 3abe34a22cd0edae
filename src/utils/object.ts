/** Copies plain data without cycles. Any other object, a `Date` too, becomes a plain record of its own fields. */
export function deepClone<T>(value: T): T {
  if (typeof value !== 'object' || value === null) return value
  if (Array.isArray(value)) return value.map(deepClone) as T
  return Object.fromEntries(Object.entries(value).map(([key, field]) => [key, deepClone(field)])) as T
}

/** Fills a form from a record: only the form's own fields, and a falsy value never replaces a default. */
export function assignExisting<T extends object>(
  target: T,
  source: { [Key in keyof T]?: T[Key] | null } | null | undefined,
): void {
  for (const key of Object.keys(target) as (keyof T)[]) {
    const value = source?.[key]
    if (value) target[key] = value
  }
}

/** Blank texts, empty lists and records without fields are empty; 0 and false are not. */
export function isNotEmpty(value: unknown): boolean {
  if (value === null || value === undefined) return false
  if (typeof value === 'string') return value.trim() !== ''
  if (Array.isArray(value)) return value.length > 0
  return typeof value !== 'object' || Object.keys(value).length > 0
}
