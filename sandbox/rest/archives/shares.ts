import type { ShareTable } from '@/api/types/share'
import { asNumber } from '@/utils/loose'
import { requireStaffOf } from '../../core/access'
import { refuse } from '../../core/answers'
import { on, type RestRequest } from '../../core/rest'
import { openShare, shares } from '../../seed/archives/shares'
import { packages } from '../../seed/shop/packages'
import { quotes } from '../../seed/shop/quotes'

/** Checks a table that staff have sent. Its goods decide the pharmacy; without any it is the current one. */
export function acceptTable({ params, user, pharmacyId }: RestRequest<ShareTable>) {
  requireStaffOf(user, pharmacyId)
  // A JSON body keeps its numbers and flags.
  const { id: _, ...table } = params as ShareTable & { id?: unknown }
  if (!table.sale_customer_id) refuse('请选择会员')
  if (!table.is_manual && !table.family_member_id) refuse('请选择用药人')

  const goods = table.custom_quote_set ? quotes().find(table.quotes?.[0]?.quote_id) : packages().find(table.quote_id)
  return { table, pharmacy_id: goods?.pharmacy_id ?? asNumber(pharmacyId), sharer_id: user.id }
}

on('createShare', (request) => {
  const { table, ...origin } = acceptTable(request)
  return { id: openShare({ ...table, ...origin }).id }
})

on('cancelLastShare', ({ params, user, pharmacyId }) => {
  requireStaffOf(user, pharmacyId)
  const share = shares().get(params.id)
  if (share.status !== 'running') refuse('该任务已结束')
  share.status = 'cancelled'
})
