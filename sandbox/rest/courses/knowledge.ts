/*
 * Serves the categories, lectures, articles and popular science lives of the home page. The list
 * handlers filter by category, or take all rows when none is given, strip the heavier fields and
 * page the result. The detail handler returns the whole record.
 */
import type { KnowledgeRecord } from '@/api/types/home'
import { sameId } from '@/utils/loose'
import { pageOf, paged } from '../../core/answers'
import { on } from '../../core/rest'
import { articles, knowledgeCategories, lectures, scienceLives } from '../../seed/courses/knowledge'

/** Lists leave out an article's text, and the video of every fourth lecture: those come with the detail. */
const listed = (rows: KnowledgeRecord[], categoryId: unknown) =>
  rows
    .filter((row) => !categoryId || sameId(row.category_id, categoryId))
    .map(({ content: _, link, ...row }) => (Number(row.id) % 4 ? { ...row, link } : row))

on('getHomePageKnowledgeCategoryList', ({ params }) => knowledgeCategories.filter(({ type }) => type === params.type))

on('getHomePageLectureHallListByCategoryId', ({ params }) => paged(listed(lectures().rows, params.category_id), params))

on('getHomePagePopularScienceListByCategoryId', ({ params }) =>
  paged(listed(articles().rows, params.category_id), params),
)

on('getKnowledgeList', ({ params }) => paged(listed(articles().rows, params.category_id), params))

on('getKnowledgeDetail', ({ params }) => {
  // Lectures and articles share this entry. Lectures are tried first, so an id found in both
  // tables means the lecture.
  const record = lectures().find(params.id) ?? articles().get(params.id)
  return { ...record, category_name: knowledgeCategories.find(({ id }) => id === record.category_id)?.title }
})

// Answers with the bare rows of one page, without their ids.
on('popularScienceCommonLive', ({ params }) => pageOf(scienceLives().rows, params).map(({ id: _, ...row }) => row))
