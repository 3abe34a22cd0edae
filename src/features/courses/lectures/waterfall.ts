import type { KnowledgeRecord } from '@/api/types/home'
import { asNumber, firstText } from '@/utils/loose'

/** A guess at a card's height, since its cover's shape is not known before it has loaded. */
export function estimatedHeight({ id, title }: KnowledgeRecord) {
  const cover = 280 + 32 * (Math.abs(asNumber(id)) % 3)
  const lines = Math.min(Math.ceil(firstText(title).length / 12), 4) || 1
  const [titlePadding, counters, gap] = [20, 52, 20]
  return cover + titlePadding + 40 * lines + counters + gap
}

/** Deals the rows, in order, to whichever of two columns is shorter; a tie goes left. */
export function toColumns(rows: KnowledgeRecord[]) {
  const left = { rows: [] as KnowledgeRecord[], height: 0 }
  const right = { rows: [] as KnowledgeRecord[], height: 0 }
  for (const row of rows) {
    const column = left.height <= right.height ? left : right
    column.rows.push(row)
    column.height += estimatedHeight(row)
  }
  return [left.rows, right.rows]
}

/** 15000 as "1.5万". */
export function shortCount(value: unknown) {
  const count = asNumber(value)
  if (count >= 1e8) return `${(count / 1e8).toFixed(1)}亿`
  return count >= 1e4 ? `${(count / 1e4).toFixed(1)}万` : String(count)
}
