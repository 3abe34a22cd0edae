/*
 * Writes to each kind of holder and reads back, expecting "new" only from accessors and cells.
 */
import { expect, it } from 'vitest'
import { ref } from 'vue'
import { readRefValue, writeRefValue } from './refValue'

/**
 * Getter and setter in one: without an argument, `value` defaults to `kept`, which is assigned to
 * itself and returned.
 */
function accessor(kept: string) {
  return (value = kept) => (kept = value)
}

it.each<[string, unknown, unknown]>([
  ['an accessor', accessor('old'), 'new'],
  ['a reactive cell', ref('old'), 'new'],
  ['an empty cell', { value: undefined }, 'new'],
  ['another object', { text: 'old' }, { text: 'old' }],
  ['a text', 'old', 'old'],
  ['nothing', null, null],
])('writes to %s and reads it back', (_, holder, read) => {
  writeRefValue(holder as { value: string }, 'new')
  expect(readRefValue(holder)).toEqual(read)
})
