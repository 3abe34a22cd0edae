/*
 * Pins down the rounding of like counts, the masking of certificate numbers and the cutting of
 * previews at their limits.
 */
import { expect, it } from 'vitest'
import { formatLikeCountBadge, maskCertificateNumber, previewComment } from './format'

// 999,999 is 99.9999 units of 万, still below the 100 from which decimals are dropped, so it is
// rounded up to 100; 1,239,567 is past that limit and is cut down to 123.
it.each([
  [-1, ''],
  [0, ''],
  [9999, '9999'],
  [10_000, '1万'],
  [12_345, '1.2万'],
  [999_999, '100万'],
  [1_239_567, '123万'],
  [150_000_000, '1.5亿'],
  [1_290_000_000, '12亿'],
])('shows %d likes as %j', (count, badge) => expect(formatLikeCountBadge(count)).toBe(badge))

it.each([
  [' ', '--'],
  ['1', '*'],
  ['12', '*2'],
  ['123', '1*3'],
  [' 0123456789 ', '01*****789'],
])('masks the certificate %j as %j', (number, masked) => expect(maskCertificateNumber(number)).toBe(masked))

it('cuts a preview after 80 characters, never inside one', () => {
  // The emoji takes two UTF-16 units, so this text has a `length` of 81 but 80 characters and must
  // stay whole.
  const longest = `${'好'.repeat(79)}👍`
  expect([previewComment(longest), previewComment(`${longest}!`)]).toEqual([longest, `${longest}…`])
})
