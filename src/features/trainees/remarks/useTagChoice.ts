import { computed, reactive, ref, shallowRef } from 'vue'
import type { LabelRecord } from '@/api/types/label'
import { apiRequest, tryRequest } from '@/common/request'
import { useBusy } from '@/composables/useBusy'
import { useLatest } from '@/composables/useLatest'
import { useResourceOnce } from '@/composables/useResource'
import { useTicks } from '@/composables/useTicks'
import { confirm } from '@/platform/feedback'
import { withLoading } from '@/platform/withLoading'
import { asList, sameId } from '@/utils/loose'
import { checkedTagName, createTag } from '../tags/tagRequests'

const COMMON_TAGS = 3

export type TagChoice = ReturnType<typeof useTagChoice>

/**
 * One trainee's tags while they are edited. The server takes a saved list as the trainee's whole set,
 * so there is a choice only once every tag has loaded and been marked from `savedTitles`.
 */
export function useTagChoice(savedTitles: () => readonly string[]) {
  const all = useResourceOnce(async () => asList((await apiRequest('labelList', { search: '' })).data), {
    immediate: false,
  })
  /** The choice that the page would save. The sheet edits `ticks`, which replace it on "保存". */
  const kept = shallowRef<LabelRecord[]>()
  const ticks = useTicks(() => asList(all.data))
  const keyword = ref('')
  const found = shallowRef<LabelRecord[]>()
  const shown = computed(() => found.value ?? asList(all.data))
  const choosing = ref(false)
  const naming = ref(false)
  const latestSearch = useLatest()
  const creating = useBusy()

  const isChanged = computed(() => {
    const before = asList(kept.value)
    return ticks.chosen().length !== before.length || !before.every(ticks.has)
  })

  function showAll() {
    latestSearch.cancel()
    keyword.value = ''
    found.value = undefined
  }

  function restore() {
    ticks.clear()
    for (const tag of asList(kept.value)) ticks.set(tag, true)
  }

  /** Called again once tags may have been deleted, it keeps those of the choice that are left. */
  async function load() {
    await all.load()
    const keptIds = kept.value?.map(({ id }) => id)
    kept.value = all.data?.filter(({ id, title = '' }) => keptIds?.includes(id) ?? savedTitles().includes(title))
    showAll()
    restore()
  }

  async function search(text: string) {
    const isLatest = latestSearch.begin()
    const answer = await tryRequest('labelList', { search: text })
    if (!answer || !all.data || !isLatest()) return
    found.value = asList(answer.data)
    // A search may find a tag that a colleague made after the full list was loaded.
    all.data.push(...found.value.filter(({ id }) => !all.data?.some((known) => sameId(known.id, id))))
  }

  async function close() {
    if (isChanged.value && (await confirm({ title: '保存本次编辑?', cancelText: '不保存', confirmText: '保存' }))) {
      kept.value = ticks.chosen()
    }
    restore()
    choosing.value = false
  }

  async function create(name: string) {
    const title = checkedTagName(name)
    if (!title) return
    const id = await createTag(title)
    // Also after a refusal: the tag may be there already, from a try whose answer was lost.
    all.data = asList((await apiRequest('labelList')).data)
    showAll()
    if (!id) return
    ticks.set({ id }, true)
    naming.value = false
  }

  return reactive({
    all,
    kept,
    titles: computed(() => kept.value?.map(({ title }) => title) ?? savedTitles()),
    ticks,
    keyword,
    shown,
    common: computed(() => shown.value.slice(0, COMMON_TAGS)),
    choosing,
    naming,
    isChanged,
    load,
    search,
    close,
    create: (name: string) => creating.run(() => withLoading(() => create(name))),
  })
}
