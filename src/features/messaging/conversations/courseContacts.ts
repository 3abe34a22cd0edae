import type { CourseContactRecord } from '@/api/types/im'
import { toImUid } from '@/utils/imUid'
import { asText, firstText } from '@/utils/loose'
import { openChat } from './openChat'

export interface CourseContact {
  name: string
  pharmacyName: string
  /** The union id of the employee who shared the course; "" when unknown. */
  sharerId: string
}

export interface ColumnGroup {
  id: string
  name: string
  courses: CourseContact[]
}

const rank = ({ id }: ColumnGroup) => (/^\d+$/.test(id) ? Number(id) : Number.MAX_VALUE)

/** Columns with whole-number ids come first, rising; the others, and all courses, keep the server's order. */
export function groupByColumn(rows: CourseContactRecord[]) {
  const groups = new Map<string, ColumnGroup>()
  for (const row of rows) {
    const id = asText(row.column_id)
    const group = groups.get(id) ?? { id, name: firstText(row.column_name, '未命名栏目'), courses: [] }
    group.courses.push({
      name: firstText(row.live_name, '未命名课程'),
      pharmacyName: firstText(row.pharmacy_name),
      sharerId: firstText(row.sharer_id),
    })
    groups.set(id, group)
  }
  return [...groups.values()].sort((a, b) => rank(a) - rank(b))
}

export const consultSharer = ({ name, sharerId }: CourseContact) =>
  openChat({ channelId: toImUid(sharerId), unionId: sharerId, nickname: name, avatar: '' })
