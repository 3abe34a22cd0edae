import { signed } from './entry'
import type { ArchiveQuery, ArchiveRecord, ArchiveReview } from './types/archive'
import type { Id, PageParams } from './types/common'
import type { ShareTable } from './types/share'
import type { HealthCollectTemplate } from './types/packages'

/** Health archives, their review by a doctor, and health collection forms. */
export const archiveApi = {
  getHealthyArchive: signed<ArchiveQuery, ArchiveRecord[]>('get /api/v1/mp/manager/healthy_archive'),

  miniProgramHealthRecordList: signed<PageParams, ArchiveRecord[]>('get /api/v1/mp/manager/healthy_archive/mp'),

  retrieveHealthRecordDetails: signed<{ id: Id }, ArchiveRecord>('get /api/v1/mp/manager/healthy_archive/:id'),

  postHealthyArchive: signed<ShareTable, { id: Id }>('post /api/v1/mp/manager/healthy_archive'),

  updateHealthRecord: signed<ShareTable & { id: Id }>('put /api/v1/mp/manager/healthy_archive/:id'),

  copyHealthRecord: signed<{ id: Id }, { id: Id }>('post /api/v1/mp/manager/healthy_archive/copy/:id'),

  deleteHealthRecord: signed<{ id: Id }>('delete /api/v1/mp/manager/healthy_archive/:id'),

  shareHealthRecordToCustomer: signed<{ id: Id }>('put /api/v1/mp/manager/healthy_archive/share/:id'),

  doctorReviewHealthRecord: signed<ArchiveReview>('put /api/v1/mp/manager/healthy_archive/:id/audit'),

  doctorReviewsHealthRecords: signed<ArchiveReview>('put /api/v1/mp/manager/healthy_archive/:id/audit'),

  /** Answers the id of the share table that the customer is to confirm. */
  filePlaceOrder: signed<{ id: Id }, Id>('post /api/v1/mp/manager/healthy_archive/:id'),

  healthCollect: signed<{ id: Id }, HealthCollectTemplate>('get /api/v1/mp/manager/health_collection/:id'),

  edithealthCollect: signed<{ id: Id; male_prompt: string; female_prompt: string }>(
    'put /api/v1/mp/manager/health_collection/:id',
  ),

  resethealthCollect: signed<{ id: Id }>('get /api/v1/mp/manager/health_collection/reset/:id'),
}
