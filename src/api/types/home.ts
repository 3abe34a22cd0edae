import type { Id, PageParams } from './common'

export interface BannerRecord {
  id?: Id
  image?: string
  image_url?: string
}

/** An entry of the home page's icon grid. */
export interface KingkongRecord {
  id: Id
  icon?: string
  icon_url?: string
  title?: string
  name?: string
  /** The address of the page to open. */
  url?: string
}

export type KnowledgeType = 'popular_science' | 'lecture_hall'

export interface KnowledgeListParams extends PageParams {
  type?: KnowledgeType
  category_id?: Id
}

/** A health article or a lecture. */
export interface KnowledgeRecord {
  id: Id
  title?: string
  cover?: string
  category_id?: Id
  /** Of a lecture, in seconds. */
  duration?: number
  star_num?: number
  like_num?: number
  category_name?: string
  date_created?: string
  /** An article's text, as HTML. */
  content?: string
  /** A lecture's video; a list may leave it to the detail. */
  link?: string
  speaker?: string
  source?: string
}

/** A recorded science broadcast that anybody may watch. Some servers name its fields as in `KnowledgeRecord`. */
export interface ScienceLiveRow {
  live_id?: Id
  live_name?: string
  live_cover?: string
  /** Seconds. */
  live_duration?: number
  unlock_time?: string
  play_url?: string
}
