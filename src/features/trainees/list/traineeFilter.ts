/*
 * Describes the filter of a trainee list and turns it into request parameters. A filter starts
 * from optional link values, is edited elsewhere, and is flattened into column, period, search
 * field and search value when a request is due.
 */
import type { CustomerServiceRecord, StudentFilter, StudentSearchField } from '@/api/types/student'
import { ALL, type CourseChoice } from '../record/courseChoices'

export interface SearchType {
  id: StudentSearchField
  name: string
}

export const SearchBy = {
  userId: { id: 'wechat_userid', name: '用户ID' },
  nickname: { id: 'name', name: '昵称' },
  phone: { id: 'phone', name: '手机' },
  manager: { id: 'manager', name: '渠道经理' },
  colleague: { id: 'customer_service', name: '渠道客服' },
} as const satisfies Record<string, SearchType>

const { userId, nickname, phone, manager, colleague } = SearchBy

/**
 * The type demands at least one entry, so the fallback to types[0] in `firstFilter` cannot be
 * undefined.
 */
export type SearchTypes = readonly [SearchType, ...SearchType[]]

/** Links name a type by its position here. */
export const LIST_SEARCH_TYPES: SearchTypes = [userId, nickname, phone, manager, colleague]

export interface TraineeFilter {
  column: CourseChoice
  period: CourseChoice
  type: SearchType
  text: string
  /** Stands in for the text when the type is "渠道客服". */
  colleague: CustomerServiceRecord | undefined
}

export interface PreparedSearch {
  searchFieldIndex?: string
  search?: string
}

/**
 * Positions are compared as text: with LIST_SEARCH_TYPES, "2" picks the phone type, while "9",
 * "02" or nothing at all gives the first type.
 */
export function firstFilter(types: SearchTypes, { searchFieldIndex, search = '' }: PreparedSearch = {}): TraineeFilter {
  const type = types.find((_, index) => String(index) === searchFieldIndex) ?? types[0]
  return { column: ALL, period: ALL, type, text: search, colleague: undefined }
}

export const searchesColleague = ({ type }: TraineeFilter) => type.id === SearchBy.colleague.id

/**
 * For the colleague type the chosen colleague's id is sent, or empty text until one is chosen;
 * typed text is then ignored.
 */
export const filterParams = (filter: TraineeFilter): StudentFilter => ({
  column_id: filter.column.id,
  period_id: filter.period.id,
  search_field: filter.type.id,
  search: searchesColleague(filter) ? (filter.colleague?.id ?? '') : filter.text,
})
