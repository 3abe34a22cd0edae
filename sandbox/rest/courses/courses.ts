import { sameId } from '@/utils/loose'
import { paged, refuse } from '../../core/answers'
import { on } from '../../core/rest'
import { columns, lessons, periods } from '../../seed/courses/courses'
import type { User } from '../../seed/account/users'

function requireEmployee(user: User, pharmacyId: string | number) {
  if (!user.rolesByPharmacy[pharmacyId]) refuse('没有权限', { status: 403 })
}

on('getColumnPeriod', ({ params, user }) => {
  requireEmployee(user, params.pharmacy_id)
  return paged(
    columns().rows.filter(({ pharmacy_id }) => sameId(pharmacy_id, params.pharmacy_id)),
    params,
  )
})

on('getCampPeriod', ({ params, user }) => {
  requireEmployee(user, params.pharmacy_id)
  return periods().rows.filter(({ column_id }) => sameId(column_id, params.column_id))
})

on('getBindCampPeriod', ({ params, user }) => {
  requireEmployee(user, params.pharmacy_id)
  return lessons().rows.filter(({ period_id }) => sameId(period_id, params.id))
})
