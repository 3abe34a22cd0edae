import type { Id } from './common'

export interface Notice {
  id: Id
  /** "recipe", "order" or "system". */
  type?: string
  /** What happened to the order. */
  sub_type?: string
  title?: string
  content?: string
  date_created?: string
  is_read?: boolean
  param?: { orderID?: Id; liveID?: Id; sharerID?: Id } | null
}
