/**
 * The quantity that typed text stands for: whole and within the limits. An empty field counts as 0. A quantity that is
 * already above the maximum may stay.
 */
export function typedQuantity(text: string, previous: number, { min, max }: { min: number; max: number }): number {
  const typed = Number(text)
  if (!Number.isFinite(typed)) return previous
  const limit = Math.max(max, previous)
  return typed >= limit ? limit : Math.max(Math.floor(typed), min)
}
