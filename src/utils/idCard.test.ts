/*
 * Checks age and sex against a fixed day, so results don't drift as years pass.
 */
import { expect, it } from 'vitest'
import { ageFromIdCard, sexFromIdCard } from './idCard'

const TODAY = new Date(2024, 2, 5)

// Born on 5 March counts as 64 today, on 6 March still 63.
it.each([
  ['110101196003051234', 64, '男'],
  ['11010119600306124X', 63, '女'],
  ['11010119600229120x', 64, '女'],
  ['110101196004011234', 63, '男'],
  ['110101203001011234', 0, '男'],
  ['11010119600305123', undefined, undefined],
  ['110101********1234', undefined, undefined],
  [null, undefined, undefined],
])('reads %j as age %j and sex %j', (idCard, age, sex) => {
  expect([ageFromIdCard(idCard, TODAY), sexFromIdCard(idCard)]).toEqual([age, sex])
})
