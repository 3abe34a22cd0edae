type Position<Value> = Record<'page' | 'page_size' | 'index', Value>

const wholeNumber = (text = '', fallback: number, least: number) => Math.max(parseInt(text, 10) || fallback, least)

/** Where in its list the lecture feed starts. The feed and its host read it alike. */
export const readFeedPosition = (query: Partial<Position<string>>): Position<number> => ({
  page: wholeNumber(query.page, 1, 1),
  page_size: wholeNumber(query.page_size, 6, 1),
  index: wholeNumber(query.index, 0, 0),
})
