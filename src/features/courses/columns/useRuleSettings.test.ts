import { expect, it } from 'vitest'
import { typedFen } from './useRuleSettings'

it.each([
  ['1.5', 150],
  ['1.005', 101],
  ['', 0],
  ['-0.001', undefined],
  ['一元', undefined],
  ['1e308', undefined],
])('reads the amount "%s" as %s fen', (text, fen) => expect(typedFen(text)).toBe(fen))
