/*
 * Seeds one pharmacy's labels for grouping trainees. A trainee may carry several: 311 has both of
 * the first two.
 */
import { defineTable } from '../../core/state'
import { PharmacyId } from '../pharmacy/pharmacies'

export interface Label {
  id: number
  pharmacy_id: number
  title: string
  /**
   * Ids of rows in `students`, which are numbered by position from 301.
   */
  student_ids: number[]
}

export const labels = defineTable((): Label[] =>
  [
    { id: 1, title: '高血压', student_ids: [301, 303, 306, 310, 311] },
    { id: 2, title: '糖尿病', student_ids: [304, 311, 312] },
    { id: 3, title: '重点回访', student_ids: [301, 303, 313] },
    { id: 4, title: '老顾客', student_ids: [304, 310, 314, 315, 316, 317, 318] },
  ].map((label) => ({ ...label, pharmacy_id: PharmacyId.live })),
)
