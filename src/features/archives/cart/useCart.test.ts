/*
 * Drives the cart through the real order stores: `openCart` fills a target, and the tests then act
 * on the cart and look at the store, the visible rows, the navigations and the messages. The type
 * decides which store is used, and with the brand where the last button leads.
 */
import { phone } from '@testing/phone'
import { inPage } from '@testing/scope'
import { expect, it, vi } from 'vitest'
import { useCreateRecordStore, useNonDrugStore } from '@/store/orderTargets'
import { decodeValue } from '@/utils/url'
import { CART_SEARCH_FIELDS, useCart } from './useCart'

vi.mock('@dcloudio/uni-app', () => ({ onShow: vi.fn() }))

const product = (id: number, medicine_name: string, price: number) => ({ id, price, medicine: { id, medicine_name } })
const [oil, meter, strips] = [product(1, '深海鱼油', 12.5), product(2, '血糖仪', 99), product(3, '血糖试纸', 12.5)]

function openCart(type: string, brand?: string) {
  const store = type === '非药品下单' ? useNonDrugStore() : useCreateRecordStore()
  // Oil is listed twice on purpose: four items become three rows, with the quantities 2, 1 and 1.
  store.SET_TARGET({ pharmacy: { id: 1 }, items: [oil, meter, oil, strips] })
  const cart = inPage(() => useCart({ type, brand })).result
  return { store, cart, shownIds: () => cart.shown.map(({ id }) => id) }
}

it('narrows the view search by search, and keeps the hidden rows in the cart', () => {
  const { store, cart, shownIds } = openCart('非药品下单')
  cart.search('血糖')
  cart.field = CART_SEARCH_FIELDS[1]
  // Prices are compared as numbers, so "12.50" finds 12.5. Oil costs the same but stays hidden,
  // because the first search has already ruled it out.
  cart.search('12.50')
  expect(shownIds()).toEqual([3])

  // Only the id of the given row counts. The change is written from all rows, not from the visible
  // ones, or oil and the meter would be lost here.
  cart.setQuantity({ ...strips, cartNum: 1 }, 5)
  expect(store.target.items.map(({ cartNum }) => cartNum)).toEqual([2, 1, 5])
  cart.showAll()
  expect(shownIds()).toEqual([1, 2, 3])
})

it.each([
  ['非药品下单', undefined, 'navigateTo placeOrderBehalf'],
  ['自定义套餐', '自定义套餐', 'navigateTo userInformation?type=建档&customize=true'],
  ['自定义套餐', '修改套餐', 'back'],
])('leads on from %s with the brand %s, unless it is empty', async (type, brand, step) => {
  // Going back to the form takes three steps; with fewer pages behind it, the cart would relaunch
  // the home page instead.
  phone.pages.push(...['form', 'packages', 'products'].map((route) => ({ route })))
  const { cart } = openCart(type, brand)
  await cart.goOn()
  // A step back shows the last toast again.
  phone.toasts = []
  cart.shown.forEach(cart.remove)
  await cart.goOn()
  // Just one navigation is expected from two calls of `goOn`, as the second finds no rows and
  // stops at the toast.
  expect(phone.navigations.map((made) => decodeValue(made).replace(/\/.*\//, ''))).toEqual([step])
  expect(phone.toasts).toEqual(['请添加商品到购物车'])
})

it.each([
  ['非药品下单', 1, [1, 3, '另一家', 0]],
  ['非药品下单', 2, [2, 0, '另一家', 0]],
  ['自定义套餐', 2, [1, 3, undefined, 1]],
])('in %s, a switch to pharmacy %i leaves [pharmacy, rows, name, warnings] %j', (type, id, left) => {
  const { store, cart } = openCart(type)
  cart.switchPharmacy({ id, name: '另一家' })
  // The name stays undefined for the customised package because `openCart` gives its pharmacy an
  // id only, and the switch does not touch it.
  expect([store.target.pharmacy.id, cart.shown.length, cart.pharmacyName, phone.modals.length]).toEqual(left)
})
