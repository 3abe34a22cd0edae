/*
 * Describes the lists of archives as plain data, so that `useArchiveList` can serve them all
 * without asking which one it has. A kind supplies the role for the query, the tabs and search
 * fields, and two functions that turn an archive into its buttons and into parameters for the
 * form.
 */
import type { ArchiveQuery, ArchiveRecord, ArchiveStatus } from '@/api/types/archive'
import type { ArchivePackageParams } from '../form/params'
import { doctorActions, staffActions, type RowAction } from './archiveRows'

export interface SearchType {
  id: ArchiveQuery['search_field']
  name: string
}

/** What tells the three lists of archives apart. */
export interface ArchiveListKind {
  role: ArchiveQuery['role']
  /** The tabs after "全部"; without any there is no tab bar. */
  statuses: ArchiveStatus[]
  /**
   * Typed as never empty, because the filter starts from, and is reset to, the first entry.
   */
  searchTypes: [SearchType, ...SearchType[]]
  actionsOf(archive: ArchiveRecord): RowAction[]
  formParams(archive: ArchiveRecord): Pick<ArchivePackageParams, 'role' | 'avatar' | 'historyPage'>
}

const BY_CODE: SearchType = { id: 'code', name: '档案编号' }

export const TRAINEE_LIST: ArchiveListKind = {
  role: '',
  statuses: [],
  searchTypes: [BY_CODE],
  actionsOf: staffActions,
  formParams: () => ({ role: '客服' }),
}

export const STAFF_LIST: ArchiveListKind = {
  role: '',
  statuses: ['pending', 'approved', 'rejected', 'draft'],
  searchTypes: [{ id: 'nick_name', name: '昵称' }, BY_CODE, { id: 'wechat_user_id', name: '用户ID' }],
  actionsOf: staffActions,
  formParams: ({ avatar }) => ({ avatar, role: '客服', historyPage: '-1' }),
}

export const DOCTOR_LIST: ArchiveListKind = {
  role: 'doctor',
  statuses: ['pending', 'approved', 'rejected'],
  searchTypes: STAFF_LIST.searchTypes,
  actionsOf: doctorActions,
  // `role` must follow the spread, or the staff list's 客服 would replace 医生.
  formParams: (archive) => ({ ...STAFF_LIST.formParams(archive), role: '医生' }),
}
