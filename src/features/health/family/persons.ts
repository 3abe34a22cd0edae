import type { Id } from '@/api/types/common'
import { toPath } from '@/platform/navigation'

export const Relation = { self: 0, family: 1, relative: 2, friend: 3 } as const

const RELATION_LABELS: Partial<Record<string, string>> = {
  [Relation.self]: '本人',
  [Relation.family]: '家属',
  [Relation.relative]: '亲戚',
  [Relation.friend]: '朋友',
}

export const relationLabel = (relation?: number) => RELATION_LABELS[String(relation)] ?? ''

/** Whose persons a page works on: the customer's own, or as a staff member those of a customer. */
export const PersonMode = { own: 0, manage: 1, choose: 2 } as const

export const PERSON_CHOOSER_PATH = '/pages/mine/subPackages/healthRecord/familyMember/memberManage'
const PERSON_EDITOR_PATH = '/pages/mine/subPackages/healthRecord/familyMember/editMember'

/** Without an `id` the form is empty; `mode` and `user_id` are for staff. */
export const openPersonEditor = (query: { id?: Id; mode?: number; user_id?: Id } = {}) =>
  toPath(PERSON_EDITOR_PATH, query)
