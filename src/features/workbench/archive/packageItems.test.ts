/*
 * Checks how a medicine's type becomes its tag, and that an item survives the trip through a page
 * link.
 */
import { expect, test } from 'vitest'
import { phone } from '@testing/phone'
import { splitAddress } from '@/utils/url'
import { openPackageItem, packageItemTypeTag, readPackageItem } from './packageItems'

// "FMH" counts as a herb only with a registration code.
test.each([
  [{ type: 'RX' }, '处方药'],
  [{ type: 'OTC' }, 'OTC'],
  [{ type: '中药饮片' }, '中药饮片'],
  [{ type: 'HERB' }, '中药饮片'],
  [{ type: 'FMH', reg_code1: '浙1' }, '中药饮片'],
  [{ type: 'FMH' }, '非药品'],
])('%o is tagged %s', (medicine, label) => {
  expect(packageItemTypeTag(medicine).label).toBe(label)
})

test('an item reaches its page unchanged, and a broken one gives nothing', async () => {
  // The name holds characters that would garble a query if left unencoded.
  await openPackageItem({ id: 1, medicine: { id: 2, medicine_name: 'A&B+5%' } }, true)
  const { data } = splitAddress(phone.navigations[0] ?? '').query
  expect(readPackageItem(data)).toMatchObject({ name: 'A&B+5%', customised: true })
  // "[]" and "null" parse well but aren't records, so they give nothing either.
  expect([undefined, '{', '[]', 'null'].map((broken) => readPackageItem(broken))).toEqual(Array(4).fill(undefined))
})
