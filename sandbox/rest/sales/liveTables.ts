/*
 * Lets the viewer of a broadcast order a package. `accessToLiveTables` decides on entry and
 * remembers the representative whose link was used; getLiveQuote later reads that memory to make
 * the viewer a member, then reopens or creates the table for the package. Someone who is not yet a
 * member must therefore pass the access check with a valid sharer first. completeViper fills in
 * the member's details afterwards.
 */
import { deliveryAddressOf } from '@/features/account/address/deliveryAddress'
import { hasRx } from '@/features/archives/goods/goods'
import { Relation } from '@/features/health/family/persons'
import { defaultSignData } from '@/features/health/questions/signData'
import { notFound, refuse } from '../../core/answers'
import { on } from '../../core/rest'
import { defineState } from '../../core/state'
import { codePicture } from '../../media/posters'
import type { User } from '../../seed/account/users'
import { shares, type Share } from '../../seed/archives/shares'
import { personsOf } from '../../seed/health/family'
import { enrolAccount, memberOf, memberOfAccount } from '../../seed/sales/members'
import { packageRecord, packages } from '../../seed/shop/packages'
import { now } from '../../seed/time'
import { colleagues, type Colleague } from '../../seed/trainees/colleagues'
import { ownTable, tableInfo } from './tables'

/** By user id: the representative by whose link the viewer came. */
const liveSharers = defineState(() => new Map<number, Colleague>())

/** A member may order from a broadcast, and so may whoever came by a representative's link and thereby becomes one. */
export function accessToLiveTables(user: User, sharerId: unknown, origin: string) {
  // The representative is only remembered here; enrolment waits until a package is opened. A later
  // link replaces the earlier one, and an unknown sharer leaves it in place.
  const sharer = colleagues().find(sharerId)
  if (sharer) liveSharers().set(user.id, sharer)
  if (sharer || memberOfAccount(user.id)) return { is_perm: true }
  // A viewer without access gets a picture that leads to the invitation page instead.
  const invitation = `${origin}/#/pages/customerService/index`
  return { is_perm: false, qr_code: origin + codePicture(invitation) }
}

function memberFromLive(user: User) {
  const sharer = liveSharers().get(user.id)
  // An existing membership wins over the remembered link, so a member who follows another
  // representative's link is not enrolled again.
  return memberOfAccount(user.id) ?? (sharer ? enrolAccount(user, sharer.id, sharer.pharmacy_id) : refuse('您没有权限'))
}

on('getLiveQuoteDetail', ({ params }) => {
  const set = packages().get(params.quote_id)
  return { has_rx: hasRx(packageRecord(set)), make_recipe: set.make_recipe, medicine_set_id: set.medicine_set_id }
})

on('getLiveQuote', ({ params, user }) => {
  const set = packages().get(params.quote_id)
  const member = memberFromLive(user)
  // The member's own entry in the family is found by name. Without one, the table gets person id 0
  // and default health answers.
  const person = personsOf(user.id).find(({ name }) => name === member.name)
  // Opening the same package again returns the running table instead of adding a second. Once that
  // table has another status it no longer matches, and a new one is made.
  const isSame = (row: Share) =>
    row.is_live && row.status === 'running' && row.sale_customer_id === member.id && row.quote_id === set.id
  // The insert runs only if no table was found. Price and terms are copied at that moment; a
  // `live_price` of 0 still counts, as only a missing one falls back to `price`.
  const table =
    shares().rows.find(isSame) ??
    shares().insert({
      is_live: true,
      status: 'running',
      date_created: now(),
      sharer_id: member.service_id,
      quote_id: set.id,
      quote_num: 1,
      quote_is_rx: hasRx(packageRecord(set)),
      pharmacy_id: set.pharmacy_id,
      price: set.live_price ?? set.price,
      pay_method: set.pay_method,
      deposit: set.deposit,
      sale_customer_id: member.id,
      family_member_id: person?.id ?? 0,
      relation: Relation.self,
      address: member.address ? deliveryAddressOf(member.address) : null,
      info_json: person?.health_json ?? JSON.stringify(defaultSignData()),
    })
  return tableInfo(table)
})

on('completeViper', ({ params: { id, name, id_card, address }, user }) => {
  // `ownTable` comes first, so the member is reached only through a table it grants to the user.
  // The fields are written into the stored member.
  Object.assign(memberOf(ownTable(user, id).sale_customer_id) ?? notFound(), { name, id_card, address })
})
