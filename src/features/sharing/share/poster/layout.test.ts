/*
 * Checks the cover geometry and the line breaking as plain arithmetic, with no canvas involved.
 */
import { expect, it } from 'vitest'
import { coverFit, wrapText } from './layout'

it.each([
  [1400, 416, { left: -350, top: 0, width: 1400, height: 416 }],
  [700, 832, { left: 0, top: -208, width: 700, height: 832 }],
  [350, 208, { left: 0, top: 0, width: 700, height: 416 }],
])('covers 700 × 416 with a picture of %i × %i', (width, height, frame) => {
  expect(coverFit({ width, height }, { width: 700, height: 416 })).toEqual(frame)
})

it.each([
  ['', ['']],
  ['一二三四五六七八', ['一二三四', '五六七八']],
  ['一二三四五六七八九', ['一二三四', '五六七…']],
  ['abcdefg', ['abcdef', 'g']],
  ['一二三😀😀', ['一二三😀', '😀']],
])('wraps %j', (text, lines) => expect(wrapText({ text, width: 40, size: 10, maxLines: 2 })).toEqual(lines))
