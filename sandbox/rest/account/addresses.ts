/*
 * Keeps the delivery addresses of a user, along with the address parser and region lookup that
 * serve the address form. Reading, changing and deleting go through ownAddress, so another user's
 * address is reported as not found.
 */
import type { ApiParams } from '@/api/catalog'
import { asText, isTrue, sameId } from '@/utils/loose'
import { notFound, refuse } from '../../core/answers'
import { on, type RestRequest } from '../../core/rest'
import { addresses, addressesOf } from '../../seed/account/addresses'
import { parseAddressText } from '../../seed/account/addressText'
import { regionsIn } from '../../seed/account/regions'
import type { User } from '../../seed/account/users'

const ownAddress = (user: User, id: unknown) =>
  addressesOf(user.id).find((row) => sameId(row.id, id)) ?? notFound('地址不存在')

/** Checks a form; a new default takes the place of the old one. */
function accept({ params, user }: RestRequest<ApiParams<'userAddress'>>) {
  const { name, phone, region, address } = params
  if (!name || !phone || !region || !address) refuse('地址信息不完整')

  const is_default = isTrue(params.is_default)
  // Runs after the check of required fields, so an incomplete form leaves the old default in
  // place.
  if (is_default) addressesOf(user.id).forEach((row) => (row.is_default = false))
  return { user_id: user.id, name, phone, region, address, is_default }
}

on('userAddressList', ({ user }) => addressesOf(user.id))

on('getAddressDetail', ({ params, user }) => ownAddress(user, params.id))

// The arguments are evaluated in order, so an unknown id fails before accept can clear the current
// default.
on('userAddress', (request) => Object.assign(ownAddress(request.user, request.params.id), accept(request)))

// Shares its name with the update above; the POST method is what makes it insert a new row.
on('userAddress', (request) => addresses().insert(accept(request)), { method: 'post' })

on('deleteAddress', ({ params, user }) => addresses().remove(ownAddress(user, params.id).id))

on('autoCheck', ({ params }) => parseAddressText(params.address))

on('getProvince', ({ params }) => regionsIn(asText(params.district_code ?? params.city_code)))
