/*
 * Checks that parseAddressText gets the same parts from differently written texts.
 */
import { expect, it } from 'vitest'
import { parseAddressText } from './addressText'

// One contact in four shapes: spaced, run together without the province, hyphenated with the name
// near the end, and labelled line by line.
it.each([
  '王小明 13912345678 浙江省杭州市滨江区江南大道88号',
  '王小明13912345678杭州滨江区江南大道88号',
  '浙江省 杭州市 滨江区 江南大道 88号，王小明，139-1234-5678',
  '收货人：王小明\n手机号码：13912345678\n所在地区：浙江杭州市滨江区\n详细地址：江南大道88号',
])('reads %j', (text) => {
  const found = { name: '王小明', phone: '13912345678', region: '浙江省 杭州市 滨江区', address: '江南大道88号' }
  expect(parseAddressText(text)).toEqual(found)
})

it('leaves empty what the text does not hold', () => {
  expect(parseAddressText('王小明 幸福路1号')).toEqual({ name: '王小明', phone: '', region: '', address: '幸福路1号' })
})
