import type { Id } from './common'

export interface LabelMember {
  /** The trainee's id. */
  id: Id
  name?: string
  avatar?: string
  wechat_user_id?: Id
  union_id?: string
}

/** A tag by which staff group trainees. */
export interface LabelRecord {
  id: Id
  title?: string
  /** The number of members, and their names. */
  count?: number
  names?: string[] | null
  students?: LabelMember[] | null
}
