/*
 * Turns raw values into the short texts shown around the video: a like badge, a masked certificate
 * number and a comment preview.
 */
import { firstText } from '@/utils/loose'

export const NO_VALUE = '--'
const PREVIEW_LENGTH = 80

/** Largest first. From `wholeFrom` units on, the decimal is left out. */
const COUNT_UNITS = [
  { size: 100_000_000, name: '亿', wholeFrom: 10 },
  { size: 10_000, name: '万', wholeFrom: 100 },
]

export function formatLikeCountBadge(count: number) {
  // The first match is the largest unit that fits, which is why the order of the table matters.
  const unit = COUNT_UNITS.find(({ size }) => count >= size)
  if (!unit) return count > 0 ? String(count) : ''
  const amount = count / unit.size
  // `Number` drops a trailing zero, so 10,000 gives 1 and not 1.0.
  return `${amount >= unit.wholeFrom ? Math.floor(amount) : Number(amount.toFixed(1))}${unit.name}`
}

/** Hides the middle half. */
export function maskCertificateNumber(value: unknown) {
  const text = firstText(value)
  if (text.length < 2) return text ? '*' : NO_VALUE
  const hidden = Math.floor(text.length / 2)
  // An odd remainder leaves the extra character at the end: of 10 characters 5 are hidden, 2 stay
  // in front and 3 behind.
  const start = Math.floor((text.length - hidden) / 2)
  return text.slice(0, start) + '*'.repeat(hidden) + text.slice(start + hidden)
}

export function previewComment(content: string) {
  // Spreading splits by code points, so the cut cannot fall between the two halves of an emoji.
  const characters = [...content]
  return characters.length > PREVIEW_LENGTH ? `${characters.slice(0, PREVIEW_LENGTH).join('')}…` : content
}
