export const FIGURES_FILE = 'dist/bench-figures.jsonl'

export interface Figure {
  name: string
  value: number
  /** "ms", "kB", or "×" for a ratio. */
  unit: string
  /** The most that is allowed; none for a figure that is only recorded. */
  limit?: number
}
