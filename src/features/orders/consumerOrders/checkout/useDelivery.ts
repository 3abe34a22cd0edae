import type { AddressRecord } from '@/api/types/address'
import { apiRequest, tryRequest } from '@/common/request'
import { isSignedIn } from '@/common/signIn'
import { useLatest } from '@/composables/useLatest'
import { usePageShow } from '@/composables/usePageShow'
import { useResource } from '@/composables/useResource'
import { asList, sameId } from '@/utils/loose'
import type { Draft, OrderForm } from './order'

/** Keeps the form's address up to date with the address book: the customer's own choice while it exists, else the default. */
export function useDeliveryAddress(form: OrderForm) {
  const latest = useLatest()
  let picked: AddressRecord | undefined

  usePageShow(async () => {
    const isLatest = latest.begin()
    const answer = isSignedIn() && (await tryRequest('userAddressList'))
    if (!answer || !isLatest()) return
    const rows = asList(answer.data)
    form.address = rows.find((row) => sameId(row.id, picked?.id)) ?? rows.find((row) => row.is_default) ?? rows[0]
  })

  return function pickAddress(address: AddressRecord) {
    form.address = picked = address
  }
}

/** Where goods bought in a live room are collected, if that is known. */
export function usePickupStore({ live_id }: Draft) {
  return useResource(async () => {
    const { region, address } = (live_id && (await apiRequest('getMallStoreAddress', { live_id })).data) || {}
    return region && address ? region + address : undefined
  })
}
