/*
 * Joins two stores, the pharmacies and their profiles, to answer details, settings and a
 * searchable shop list, and lets staff replace licence pictures. A picture is held as two profile
 * fields, its URL and its upload id, which have to change together.
 */
import type { LicencePictureField } from '@/api/types/pharmacy'
import { sameId } from '@/utils/loose'
import { requireStaffOf } from '../../core/access'
import { paged } from '../../core/answers'
import { on } from '../../core/rest'
import { matches } from '../../core/search'
import { pharmacies } from '../../seed/pharmacy/pharmacies'
import { profiles } from '../../seed/pharmacy/profiles'
import { uploads } from '../sharing/uploads'

on('getStoreDetailAll', ({ params }) => {
  // `setting` is held back here and answered by getPharmacySet. The profile is spread last, so its
  // values win where both have a field.
  const { setting: _, ...pharmacy } = pharmacies().get(params.id)
  return { ...pharmacy, ...profiles().find(pharmacy.id) }
})

on('getPharmacySet', ({ params }) => pharmacies().get(params.pharmacy_id).setting ?? {})

on('getAllShop', ({ params }) => {
  const rows = pharmacies()
    .rows.filter((row) => matches(params.search, row.name, row.full_name))
    .map(({ id, name, full_name, phone, address }) => {
      const logo = profiles().find(id)?.logo
      return { id, name, full_name, phone, address, image_list: { logo: logo ? [logo] : [] } }
    })
  return paged(rows, params)
})

on('uploadStoreAptitude', ({ params: { pharmacy_id, ...pictureIds }, user }) => {
  requireStaffOf(user, pharmacy_id)
  const profile = profiles().get(pharmacy_id)
  for (const field of Object.keys(pictureIds) as LicencePictureField[]) {
    const id = pictureIds[field]
    // An id equal to the stored one is skipped, which keeps its URL without another lookup. An
    // empty id sets both fields to null.
    if (sameId(id, profile[`${field}_id`])) continue
    profile[field] = id ? uploads().get(id).url : null
    profile[`${field}_id`] = id || null
  }
})
