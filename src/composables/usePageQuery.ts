import { currentPageQuery } from '@/platform/navigation'

/**
 * The query that this page was opened with, decoded. Call it in a page's set-up and name the keys:
 * `usePageQuery<'id' | 'type'>()`. Any of them may be missing, since anyone can write a link.
 */
export const usePageQuery = <Key extends string>() => currentPageQuery() as Readonly<Partial<Record<Key, string>>>
