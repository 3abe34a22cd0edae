import { signed } from './entry'
import type { Id, NoParams } from './types/common'
import type { LabelRecord } from './types/label'

/** Labels by which staff group students. */
export const labelApi = {
  labelList: signed<{ search?: string }, LabelRecord[]>('get /api/v1/mp/manager/label'),

  labelDetail: signed<{ id: Id }, LabelRecord>('get /api/v1/mp/manager/label/:id'),

  createLabel: signed<{ title: string }, Partial<LabelRecord>>('post /api/v1/mp/manager/label'),

  updateLabel: signed<{ id: Id; title: string }>('put /api/v1/mp/manager/label/:id'),

  // The query repeats `ids`, once for each label.
  deleteLabel: signed<NoParams>('delete /api/v1/mp/manager/label'),

  addStudentToLabel: signed<{ label_id: Id; student_ids: Id[] }>('post /api/v1/mp/manager/label/add/student'),

  // The query repeats `student_ids`.
  removeStudentFromLabel: signed<{ id: Id }>('delete /api/v1/mp/manager/label/remove/student/:id'),

  // Replaces all labels of the student.
  addStudentLabel: signed<{ student_id: Id; label_ids: Id[] }>('post /api/v1/mp/manager/student/tag'),

  // Path not confirmed with the server yet.
  removeStudentLabel: signed('delete /api/v1/mp/manager/student/tag'),
}
