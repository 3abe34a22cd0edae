import type { Id } from '@/api/types/common'
import { getCurrentPharmacyId } from '@/common/pharmacyStorage'
import { tryRequest } from '@/common/request'
import { toast } from '@/platform/feedback'
import { asList } from '@/utils/loose'

/** A column or a camp period to choose. */
export interface CourseChoice {
  id: Id
  name?: string
}

export const ALL: CourseChoice = { id: '', name: '全部' }

const wholeList = () => ({ pharmacy_id: getCurrentPharmacyId(), page: 1, page_size: 9999 })

/** "全部" and the pharmacy's columns; nothing after a failure. */
export async function fetchColumnChoices(): Promise<CourseChoice[]> {
  const answer = await tryRequest('getWZCategory', wholeList())
  if (!answer) toast('获取栏目数据失败')
  return answer ? [ALL, ...asList(answer.data)] : []
}

/** Undefined after a failure. */
export async function fetchPeriods(column_id: Id): Promise<CourseChoice[] | undefined> {
  const answer = await tryRequest('getColumnPeriodById', { ...wholeList(), column_id })
  if (!answer) toast('获取营期数据失败')
  return answer && asList(answer.data)
}
