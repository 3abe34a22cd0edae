import type { Id } from '@/api/types/common'
import { asNumber } from '@/utils/loose'
import { hasAnyRole } from '@/utils/roles'
import { forbidden } from '../../core/access'
import type { RestRequest } from '../../core/rest'

type Request = Pick<RestRequest<{ pharmacy_id?: Id }>, 'params' | 'user' | 'pharmacyId'>

/** The pharmacy that a request is about, and what the user `sees` there: a manager all work, others their own. */
export function deskOf({ params, user, pharmacyId: current }: Request) {
  const pharmacyId = asNumber(params.pharmacy_id || current || Object.keys(user.rolesByPharmacy)[0])
  const roles = user.rolesByPharmacy[pharmacyId]
  if (!hasAnyRole(roles, ['manager', 'customer_service'])) forbidden()
  const isManager = hasAnyRole(roles, ['manager'])
  const sees = (row: { pharmacy_id: number; service_id: number }) =>
    row.pharmacy_id === pharmacyId && (isManager || row.service_id === user.id)
  return { pharmacyId, isManager, sees }
}

/** The same for a call whose parameters name no pharmacy. */
export const currentDesk = ({ user, pharmacyId }: Omit<Request, 'params'>) => deskOf({ params: {}, user, pharmacyId })
