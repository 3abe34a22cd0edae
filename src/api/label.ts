import { entry } from './entry'
import type { Id, NoParams } from './types/common'
import type { LabelRecord } from './types/label'

/** Labels by which staff group students. */
export const labelApi = {
  labelList: entry<{ search?: string }, LabelRecord[]>({
    method: 'get',
    url: '/api/v1/mp/manager/label',
    requireAuth: true,
  }),

  labelDetail: entry<{ id: Id }, LabelRecord>({
    method: 'get',
    url: '/api/v1/mp/manager/label/:id',
    requireAuth: true,
  }),

  createLabel: entry<{ title: string }, Partial<LabelRecord>>({
    method: 'post',
    url: '/api/v1/mp/manager/label',
    requireAuth: true,
  }),

  updateLabel: entry<{ id: Id; title: string }>({
    method: 'put',
    url: '/api/v1/mp/manager/label/:id',
    requireAuth: true,
  }),

  // The query repeats `ids`, once for each label.
  deleteLabel: entry<NoParams>({ method: 'delete', url: '/api/v1/mp/manager/label', requireAuth: true }),

  addStudentToLabel: entry<{ label_id: Id; student_ids: Id[] }>({
    method: 'post',
    url: '/api/v1/mp/manager/label/add/student',
    requireAuth: true,
  }),

  // The query repeats `student_ids`.
  removeStudentFromLabel: entry<{ id: Id }>({
    method: 'delete',
    url: '/api/v1/mp/manager/label/remove/student/:id',
    requireAuth: true,
  }),

  // Replaces all labels of the student.
  addStudentLabel: entry<{ student_id: Id; label_ids: Id[] }>({
    method: 'post',
    url: '/api/v1/mp/manager/student/tag',
    requireAuth: true,
  }),

  // Path not confirmed with the server yet.
  removeStudentLabel: entry({ method: 'delete', url: '/api/v1/mp/manager/student/tag', requireAuth: true }),
}
