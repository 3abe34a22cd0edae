import { entry } from './entry'
import type { ArchiveQuery, ArchiveRecord, ArchiveReview } from './types/archive'
import type { Id, PageParams } from './types/common'
import type { ShareTable } from './types/share'
import type { HealthCollectTemplate } from './types/packages'

/** Health archives, their review by a doctor, and health collection forms. */
export const archiveApi = {
  getHealthyArchive: entry<ArchiveQuery, ArchiveRecord[]>({
    method: 'get',
    url: '/api/v1/mp/manager/healthy_archive',
    requireAuth: true,
  }),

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

  postHealthyArchive: entry<ShareTable, { id: Id }>({
    method: 'post',
    url: '/api/v1/mp/manager/healthy_archive',
    requireAuth: true,
  }),

  updateHealthRecord: entry<ShareTable & { id: Id }>({
    method: 'put',
    url: '/api/v1/mp/manager/healthy_archive/:id',
    requireAuth: true,
  }),

  copyHealthRecord: entry<{ id: Id }, { id: Id }>({
    method: 'post',
    url: '/api/v1/mp/manager/healthy_archive/copy/:id',
    requireAuth: true,
  }),

  deleteHealthRecord: entry<{ id: Id }>({
    method: 'delete',
    url: '/api/v1/mp/manager/healthy_archive/:id',
    requireAuth: true,
  }),

  shareHealthRecordToCustomer: entry<{ id: Id }>({
    method: 'put',
    url: '/api/v1/mp/manager/healthy_archive/share/:id',
    requireAuth: true,
  }),

  doctorReviewHealthRecord: entry<ArchiveReview>({
    method: 'put',
    url: '/api/v1/mp/manager/healthy_archive/:id/audit',
    requireAuth: true,
  }),

  doctorReviewsHealthRecords: entry<ArchiveReview>({
    method: 'put',
    url: '/api/v1/mp/manager/healthy_archive/:id/audit',
    requireAuth: true,
  }),

  /** Answers the id of the share table that the customer is to confirm. */
  filePlaceOrder: entry<{ id: Id }, Id>({
    method: 'post',
    url: '/api/v1/mp/manager/healthy_archive/:id',
    requireAuth: true,
  }),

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
