import type { Id } from '@/api/types/common'
import { withQuery } from '@/utils/url'

export const ARCHIVE_DETAIL_PATH = '/pages/mine/subPackages/healthRecord/detail'

/** The archive's address as scene codes hold it, without the leading "/". */
export const archiveSharePath = (id: Id) => withQuery(ARCHIVE_DETAIL_PATH.slice(1), { id })
