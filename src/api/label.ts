import { entry } from './entry'

/** Labels by which staff group students. */
export const labelApi = {
  labelList: entry({ method: 'get', url: '/api/v1/mp/manager/label', requireAuth: true }),

  labelDetail: entry({ method: 'get', url: '/api/v1/mp/manager/label/:id', requireAuth: true }),

  createLabel: entry({ method: 'post', url: '/api/v1/mp/manager/label', requireAuth: true }),

  updateLabel: entry({ method: 'put', url: '/api/v1/mp/manager/label/:id', requireAuth: true }),

  deleteLabel: entry({ method: 'delete', url: '/api/v1/mp/manager/label', requireAuth: true }),

  addStudentToLabel: entry({ method: 'post', url: '/api/v1/mp/manager/label/add/student', requireAuth: true }),

  removeStudentFromLabel: entry({
    method: 'delete',
    url: '/api/v1/mp/manager/label/remove/student/:id',
    requireAuth: true,
  }),

  addStudentLabel: entry({ method: 'post', url: '/api/v1/mp/manager/student/tag', requireAuth: true }),

  // Path not confirmed with the server yet.
  removeStudentLabel: entry({ method: 'delete', url: '/api/v1/mp/manager/student/tag', requireAuth: true }),
}
