import { entry } from './entry'
import type { ArchiveRecord } from './types/archive'
import type { Id, PageParams } from './types/common'
import type { HealthCollectTemplate } from './types/packages'

/** Health archives, their review by a doctor, and health collection forms. */
export const archiveApi = {
  getHealthyArchive: entry({ method: 'get', url: '/api/v1/mp/manager/healthy_archive', requireAuth: true }),

  miniProgramHealthRecordList: entry<PageParams, ArchiveRecord[]>({
    method: 'get',
    url: '/api/v1/mp/manager/healthy_archive/mp',
    requireAuth: true,
  }),

  retrieveHealthRecordDetails: entry<{ id: Id }, ArchiveRecord>({
    method: 'get',
    url: '/api/v1/mp/manager/healthy_archive/:id',
    requireAuth: true,
  }),

  postHealthyArchive: entry({ method: 'post', url: '/api/v1/mp/manager/healthy_archive', requireAuth: true }),

  updateHealthRecord: entry({ method: 'put', url: '/api/v1/mp/manager/healthy_archive/:id', requireAuth: true }),

  copyHealthRecord: entry({ method: 'post', url: '/api/v1/mp/manager/healthy_archive/copy/:id', requireAuth: true }),

  deleteHealthRecord: entry({ method: 'delete', url: '/api/v1/mp/manager/healthy_archive/:id', requireAuth: true }),

  shareHealthRecordToCustomer: entry({
    method: 'put',
    url: '/api/v1/mp/manager/healthy_archive/share/:id',
    requireAuth: true,
  }),

  doctorReviewHealthRecord: entry({
    method: 'put',
    url: '/api/v1/mp/manager/healthy_archive/:id/audit',
    requireAuth: true,
  }),

  doctorReviewsHealthRecords: entry({
    method: 'put',
    url: '/api/v1/mp/manager/healthy_archive/:id/audit',
    requireAuth: true,
  }),

  filePlaceOrder: entry({ method: 'post', url: '/api/v1/mp/manager/healthy_archive/:id', requireAuth: true }),

  healthCollect: entry<{ id: Id }, HealthCollectTemplate>({
    method: 'get',
    url: '/api/v1/mp/manager/health_collection/:id',
    requireAuth: true,
  }),

  edithealthCollect: entry<{ id: Id; male_prompt: string; female_prompt: string }>({
    method: 'put',
    url: '/api/v1/mp/manager/health_collection/:id',
    requireAuth: true,
  }),

  resethealthCollect: entry<{ id: Id }>({
    method: 'get',
    url: '/api/v1/mp/manager/health_collection/reset/:id',
    requireAuth: true,
  }),
}
