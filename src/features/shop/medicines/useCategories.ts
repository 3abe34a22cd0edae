/*
 * Loads the categories of the shop whenever the page shows and keeps the chosen one. Neither level
 * loads by itself: the first is loaded by the page show, and its first entry is then selected,
 * which loads the second level for that id.
 */
import { ref } from 'vue'
import type { Id } from '@/api/types/common'
import { settings } from '@/common/settings'
import { useGlobal } from '@/composables/useGlobal'
import { usePageShow } from '@/composables/usePageShow'
import { useResource } from '@/composables/useResource'
import { encodeValue } from '@/utils/url'

const PUBLISHED_HERE = `filter[status]=published&filter[mini_programs][mini_program_id][appid][_eq]=${encodeValue(settings.wechatAppId)}`

/** The two levels of categories, from the content server. Every show starts again at the first. */
export function useCategories() {
  const { $api } = useGlobal()
  const currentId = ref<Id>('')

  const firstLevel = useResource(
    async () => (await $api('getCategorysFirst', { _url: `?sort&fields=id,title,status&${PUBLISHED_HERE}` })).data,
    { immediate: false },
  )
  const secondLevel = useResource(
    async () => {
      const _url = `?sort&filter[parent_id]=${encodeValue(String(currentId.value))}&${PUBLISHED_HERE}`
      return (await $api('getCategorysSecond', { _url })).data
    },
    { immediate: false },
  )

  // The id must be set before the reload, because the loader of the second level reads it to build
  // its filter.
  function select(id: Id) {
    currentId.value = id
    void secondLevel.reload()
  }

  async function load() {
    await firstLevel.load()
    // After a failed load or an empty answer nothing is selected, and currentId keeps its former
    // value.
    const first = firstLevel.data?.[0]
    if (first && !firstLevel.failed) select(first.id)
  }

  usePageShow(load)
  return { currentId, firstLevel, secondLevel, select, load }
}
