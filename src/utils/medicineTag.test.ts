/*
 * Tabulates how a medicine's fields choose its tag: `is_rx` beats the type, and an approval number
 * matters for FMH alone.
 */
import { expect, it } from 'vitest'
import { medicineTypeTag } from './medicineTag'

it.each([
  [{ is_rx: true, type: 'OTC' }, 'RX'],
  [{ type: 'OTC' }, 'OTC'],
  [{ type: 'HERB' }, '中药饮片'],
  [{ type: 'FMH', reg_code1: '浙20160021' }, '中药饮片'],
  [{ type: 'FMH' }, '非药品'],
  [{ type: 'HSF', reg_code1: '国食健注G20190211' }, '非药品'],
  [{}, '非药品'],
])('tags %j as %s', (medicine, tag) => expect(medicineTypeTag(medicine)).toBe(tag))
