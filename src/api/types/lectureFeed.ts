// What the lecture feed and its host page say to each other.

/** The entries that the host calls for the feed. None needs a sign-in. */
export type FeedApiName = 'getHomePageLectureHallListByCategoryId' | 'getKnowledgeDetail' | 'popularScienceCommonLive'

export interface FeedApiRequest {
  type: 'lectureApi'
  apiName: FeedApiName
  payload: object
}

export type FeedMessage =
  (FeedApiRequest & { reqId: string }) | { type: 'lectureBack' } | { type: 'lectureNavigate'; url: string }

export interface FeedHooks {
  /** Takes a `ShellReply` in its wire form. */
  __lectureApiDeliver(base64: string): void
  __lectureShellReady(): void
  __lecturePause(): void
}

/** The query of the feed's address. */
export interface LectureFeedQuery {
  initial_id: string
  category_id: string
  page: number
  page_size: number
  index: number
  /** Pixels. */
  status_bar: number
  show_complain: '0' | '1'
  initial_cover?: string
  /** "popular_science" for the public science lives; anything else means the lectures. */
  list_source?: string
}
