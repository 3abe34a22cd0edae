/*
 * Pins how the addresses of stored pictures are completed, and how the two sets of page rules list
 * the same papers.
 */
import { expect, it } from 'vitest'
import { LEAD_IN_RULES, materialPicture, qualificationsOf, SIGN_UP_RULES } from './qualifications'

it.each([
  ['', ''],
  ['assets/abc', 'https://cms.test/assets/abc.jpg'],
  ['/a/b?x=1.png', 'https://cms.test/a/b.jpg?x=1.png'],
  ['http://oss.test/a.PNG?x=1', 'https://oss.test/a.PNG?x=1'],
])('finds the picture "%s" at "%s"', (address, found) =>
  expect(materialPicture(address, 'https://cms.test')).toBe(found),
)

it('shows the same papers by the rules of each page', () => {
  const [first, second] = ['https://a.test/1.png', 'https://a.test/2.png']
  const materials = { qualifications: [' ', first, '', '', first, second] }
  const shown = (rules: typeof LEAD_IN_RULES) => qualificationsOf(materials, rules).map(({ details }) => details)

  expect(shown(LEAD_IN_RULES)).toEqual(['text', [], [first, second], 'nothing', [first], []])
  // These rules test the first address before it is trimmed: the space at position 0 passes and
  // trims to an empty list, while the empty text at 3 gives `nothing` although 4 holds a picture.
  expect(shown(SIGN_UP_RULES)).toEqual(['text', [], [first], 'nothing', 'nothing', 'nothing'])
  expect(qualificationsOf({}, SIGN_UP_RULES).map(({ text }) => text)).toEqual(['-', '-', '-', '-', '已审核', '已审核'])
})
