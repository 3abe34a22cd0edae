import { currentPharmacy, getCurrentPharmacyId, setCurrentPharmacy } from '@/common/pharmacyStorage'
import { watchSession } from '@/common/session'
import { sameId } from '@/utils/loose'
import { usePageReturn } from './usePageShow'

/**
 * For a page about people of the current pharmacy, which it returns. On the pages that open from here staff may make
 * another one current, for the goods of an order or for a lesson to share. Back here the first one is current again: the
 * other knows neither these people nor their tags and colleagues.
 */
export function usePagePharmacy() {
  const pharmacy = currentPharmacy()
  const userHasLeft = watchSession()

  usePageReturn(() => {
    if (!userHasLeft() && !sameId(pharmacy.id, getCurrentPharmacyId())) setCurrentPharmacy(pharmacy)
  })
  return pharmacy
}
