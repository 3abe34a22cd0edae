/** The quantity that typed text stands for: whole and within the limits. An empty field counts as 0. */
export function typedQuantity(text: string, previous: number, { min, max }: { min: number; max: number }): number {
  const typed = Number(text)
  if (!Number.isFinite(typed)) return previous
  return typed >= max ? max : Math.max(Math.floor(typed), min)
}
