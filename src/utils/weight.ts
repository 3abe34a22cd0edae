/** 1500 grams as "1.5千克"; "" unless the weight is above zero. */
export function formatWeightKg(grams: number | string | null | undefined): string {
  const weight = Number(grams)
  return Number.isFinite(weight) && weight > 0 ? `${Math.round(weight) / 1000}千克` : ''
}
