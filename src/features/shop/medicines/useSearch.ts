/*
 * Runs the medicine search, cheapest first, and keeps the history of searched words. A submitted
 * text is put into the history and into storage before the search starts, whereas a direct call to
 * search leaves the history alone. The paged results read the searched text at each request.
 */
import { ref } from 'vue'
import { apiRequest } from '@/common/request'
import { confirm, toast } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { BRIEF_TOAST, useShopList } from './useShopList'

const HISTORY_LENGTH = 10
const CHEAPEST_FIRST = { sort_by: 'price', order_by: 'asc', width: 80 }

/**
 * The new word goes in front without its whitespace, and the Set keeps the first of equal entries,
 * so a repeated word moves to the front instead of appearing twice.
 */
export const withKeyword = (history: string[], keyword: string) =>
  [...new Set([keyword.replace(/\s/g, ''), ...history])].slice(0, HISTORY_LENGTH)

export function useSearch() {
  const keyword = ref('')
  const history = ref(storage.get('historySearch') ?? [])
  /** Further pages belong to this text, whatever the field holds by then. */
  const searched = ref('')

  const results = useShopList(
    (paging) => apiRequest('getMedicineC3', { ...paging, ...CHEAPEST_FIRST, search: searched.value }),
    { idOf: ({ id }) => id, immediate: false },
  )

  async function search(text: string) {
    // This must be compared before the next line overwrites the searched text; the same text
    // refreshes the results and a new one reloads them.
    const isRepeated = text === searched.value
    keyword.value = searched.value = text
    await (isRepeated ? results.refresh() : results.reload())
    if (results.isEmpty) toast('没有搜索到相关药品', BRIEF_TOAST)
  }

  function submit(text: string) {
    // An empty text clears the old results and never reaches the history.
    if (!text) {
      results.clear()
      return toast('请输入搜索关键字', BRIEF_TOAST)
    }
    history.value = withKeyword(history.value, text)
    storage.set('historySearch', history.value)
    void search(text)
  }

  async function clearHistory() {
    if (!(await confirm({ title: '提示', content: '确定清空历史搜索记录吗？' }))) return
    storage.remove('historySearch')
    history.value = []
  }

  return { keyword, searched, history, results, search, submit, clearHistory }
}
