import { asNumber } from '@/utils/loose'
import { requireStaffOf } from '../../core/access'
import { refuse } from '../../core/answers'
import { on } from '../../core/rest'
import { matches } from '../../core/search'
import { personRecord, personsOf } from '../../seed/health/family'
import { pharmacies } from '../../seed/pharmacy/pharmacies'
import { soldBy } from '../../seed/sales/orders'
import { packages } from '../../seed/shop/packages'
import { orderPlacedListeners } from '../orders/medicineOrders'
import { currentDesk } from './access'

on('getPharmacyList', ({ params, user }) => {
  requireStaffOf(user, params.pharmacy_id)
  return pharmacies().rows.filter((pharmacy) => matches(params.search, pharmacy.name))
})

// A shared package is an unlisted copy at the link's price.
on('sharePackage', (request) => {
  currentDesk(request)
  const original = packages().get(request.params.quote_id)
  const price = asNumber(request.params.price, -1)
  if (price < 0) refuse('价格有误')
  return packages().insertUnlisted({ ...original, price, sharer_id: request.user.id }).id
})

// The person whom the buyer saved last for product links; until there is one, the default medication person stands in.
on('getProductLink', ({ user }) => {
  const family = personsOf(user.id)
  const person =
    family.filter(({ product_link_json }) => product_link_json).at(-1) ?? family.find(({ is_default }) => is_default)
  return person ? personRecord(person) : {}
})

orderPlacedListeners.push((order) => {
  const sharerId = packages().find(order.items?.[0]?.id)?.sharer_id
  if (sharerId) Object.assign(order, soldBy(sharerId))
})
