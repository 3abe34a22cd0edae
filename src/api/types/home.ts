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
}
