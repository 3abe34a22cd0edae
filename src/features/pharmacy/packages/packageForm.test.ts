/*
 * Follows a package from its stored record through the form to the request, covering refusals, an
 * unchanged edit and a change of products. Each case builds its own form from `STORED`, so edits
 * do not carry over.
 */
import { expect, test } from 'vitest'
import type { PackageRecord } from '@/api/types/packages'
import { addItems, chooseMain, packageFormOf, packageRefusal, packageRequest, type PackageForm } from './packageForm'

/**
 * The price equals the product total, 0.70 × 3. In floating point that product falls just short of
 * 2.1, so this price passes because both sides are compared in fen.
 */
const STORED: PackageRecord = {
  id: 7,
  title: '常备',
  desc: '说明',
  price: 2.1,
  min_discount: 100,
  pay_method: 'cod',
  deposit: 1,
  status: 'withdrawn',
  medicine_set_id: 70,
  image: [
    { id: 91, url: '' },
    { id: 95, url: '' },
  ],
  medicines: [{ id: 1, quote_id: 11, image_id: 91, price: 0.7, num: 3 }],
}

// "2.11" is one fen above the total, while a deposit equal to the price is accepted.
test.each<[Partial<PackageForm>, string | undefined]>([
  [{}, undefined],
  [{ items: [] }, '请先选择产品'],
  [{ pictureIds: [] }, '请选择主产品'],
  [{ price: '2.11' }, '套餐金额必须小于产品总额'],
  [{ min_discount: '' }, '最低折扣需在0-100之间'],
  [{ min_discount: '100.5' }, '最低折扣需在0-100之间'],
  [{ pay_method: 'deposit', deposit: '2.10' }, undefined],
  [{ pay_method: 'deposit', deposit: '0' }, '预定金必须大于0'],
  [{ pay_method: 'deposit', deposit: '10' }, '预定金不可大于套餐金额'],
])('0.70 × 3 at 2.10 with %j gives %j', (change, refusal) => {
  expect(packageRefusal({ ...packageFormOf(STORED), ...change })).toBe(refusal)
})

// "withdrawn" is not among the sale statuses, hence the index -1 beside the untouched status.
test('an edit sends back what it does not know, and no deposit for another pay method', () => {
  expect(packageRequest(STORED, packageFormOf(STORED))).toEqual({
    ...STORED,
    saleStatus: -1,
    deposit: 0,
    image: [91, 95],
    medicines: [{ quote_id: 11, num: 3 }],
  })
})

test('known products are not added again, and the main product leads and gives the picture', () => {
  const form = packageFormOf(STORED)
  // The text "1" counts as the stored id 1, so just the second row is added, with quantity 1.
  addItems(form, [{ id: '1' }, { id: 2, quote_id: 22, image_id: 92 }])
  chooseMain(form, { id: 2 })
  expect(packageRequest(STORED, form)).toMatchObject({
    image: [92],
    medicines: [
      { quote_id: 22, num: 1 },
      { quote_id: 11, num: 3 },
    ],
  })
})
