/*
 * Loads the category tabs of one kind of knowledge and the paged entries of the chosen category.
 * The tabs come first: once they arrive, the first is chosen, and that choice starts the list,
 * which does not load by itself. Later choices reload the same list.
 */
import { computed, reactive, ref } from 'vue'
import type { Id } from '@/api/types/common'
import type { KnowledgeType } from '@/api/types/home'
import { apiRequest } from '@/common/request'
import { usePagedList } from '@/composables/usePagedList'
import { useResourceOnce } from '@/composables/useResource'
import { asList, isRecord } from '@/utils/loose'

export const KNOWLEDGE_PAGE_SIZE = 10

const KINDS = {
  popular_science: { entry: 'getHomePagePopularScienceListByCategoryId', leadingTabs: [] },
  lecture_hall: { entry: 'getHomePageLectureHallListByCategoryId', leadingTabs: [{ label: '全部', value: '' }] },
} as const

export type KnowledgeList = ReturnType<typeof useKnowledgeList>

/** The articles or the lectures, by category. */
export function useKnowledgeList(type: KnowledgeType) {
  const { entry, leadingTabs } = KINDS[type]
  const chosen = ref<Id>()

  const tabs = useResourceOnce(async () => {
    // Lectures begin with a tab for everything, whose value is '', so their tabs are never empty.
    // Articles without a category give undefined, and no list is loaded.
    const { data } = await apiRequest('getHomePageKnowledgeCategoryList', { type })
    const categories = asList(data).filter((category) => isRecord(category))
    const all = [...leadingTabs, ...categories.map(({ id, title }) => ({ label: title ?? '', value: id }))]
    if (all[0]) choose(all[0].value)
    return all.length ? all : undefined
  })

  const list = usePagedList((paging) => apiRequest(entry, { ...paging, type, category_id: chosen.value }), {
    pageSize: KNOWLEDGE_PAGE_SIZE,
    idOf: ({ id }) => id,
    immediate: false,
  })

  function choose(categoryId: Id) {
    // Set before the reload, because the list reads the category when it builds its request.
    chosen.value = categoryId
    void list.reload()
  }

  return reactive({ tabs, categoryId: computed(() => chosen.value ?? ''), list, choose })
}
