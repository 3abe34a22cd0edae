/*
 * Fetches pages of lectures or science lives and turns their differently named fields into one
 * item shape. `fetchPage` unwraps the answer, drops what is not a record and maps the rest;
 * `fetchDetail` keeps one promise per lecture, so that repeated calls share a request.
 */
import { asList, asRecord, asText, firstText, isRecord, type LooseRecord } from '@/utils/loose'
import type { LectureAppRequest } from './host'
import type { FeedSettings } from './settings'

export interface LectureFeedItem {
  id: string
  title: string
  cover: string
  /** The video's address. */
  link: string
  speaker: string
  source: string
}

export type FeedSource = ReturnType<typeof createSource>

const credits = (row: LooseRecord) => ({ speaker: firstText(row.speaker), source: firstText(row.source) })

/**
 * The first name that holds text wins, so a science live with only `live_id` and `live_name` still
 * gets an id and a title.
 */
const fromRow = (row: LooseRecord): LectureFeedItem => ({
  id: asText(row.id ?? row.live_id),
  title: firstText(row.title, row.live_name, row.name),
  cover: firstText(row.cover, row.live_cover, row.image, row.cover_url),
  link: firstText(row.link, row.play_url, row.video_url, row.live_url),
  ...credits(row),
})

/**
 * The id is the one asked for, whatever the answer says.
 */
const fromDetail = (id: string, record: LooseRecord): LectureFeedItem => ({
  id,
  title: firstText(record.title),
  cover: firstText(record.cover),
  link: firstText(record.link, record.play_url),
  ...credits(record),
})

/**
 * A body without `data` is returned as it is. `fetchPage` can therefore unwrap twice and accept
 * both { data: [...] } and { data: { data: [...] } }.
 */
const unwrap = (body: unknown) => asRecord(body).data ?? body

/** The list that the feed pages through: the lectures, or the public science lives. */
export function createSource(request: LectureAppRequest, { listsScienceLives, categoryId, pageSize }: FeedSettings) {
  const details = new Map<string, Promise<LectureFeedItem>>()

  async function fetchPage(page: number) {
    const paging = { page, page_size: pageSize }
    const filter = { type: 'lecture_hall', ...(categoryId && { category_id: categoryId }) }
    const data = unwrap(
      await (listsScienceLives
        ? request('popularScienceCommonLive', paging)
        : request('getHomePageLectureHallListByCategoryId', { ...paging, ...filter })),
    )
    return asList(unwrap(data)).filter(isRecord).map(fromRow)
  }

  /** A lecture's detail is asked for once, unless that fails or the user insists. Science lives have none. */
  async function fetchDetail(id: string, { again = false } = {}) {
    if (listsScienceLives) return undefined
    if (again || !details.has(id)) {
      const detail = request('getKnowledgeDetail', { id }).then((body) => fromDetail(id, asRecord(unwrap(body))))
      // Stored before the answer arrives, so a second call in the meantime joins the same request.
      details.set(id, detail)
      // A failed detail is forgotten, so the next call asks anew. The caller still gets the
      // rejection through the promise returned below.
      detail.catch(() => details.delete(id))
    }
    return details.get(id)
  }

  return { fetchPage, fetchDetail }
}
