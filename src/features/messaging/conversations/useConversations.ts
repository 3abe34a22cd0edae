import { computed, reactive, ref, watch } from 'vue'
import { useBusy } from '@/composables/useBusy'
import { usePageHide, usePageShow } from '@/composables/usePageShow'
import { scrollPageTo } from '@/platform/page'
import { useWukongImStore } from '@/store/wukongIm'
import { searchConversations } from './conversations'

/** An employee may have thousands of chats, so they are drawn a few screens at a time. */
const ROWS_AT_A_TIME = 20

/** The conversations of the message tab: fetched whenever it is both shown and connected, and searched as one types. */
export function useConversations() {
  const im = useWukongImStore()
  const fetching = useBusy()
  const search = ref('')
  const shown = ref(false)
  const drawn = ref(ROWS_AT_A_TIME)
  /** The moment that the rows' relative times refer to. */
  const now = ref(Date.now())

  const found = computed(() => searchConversations(im.conversationList, search.value))
  const rows = computed(() => found.value.slice(0, drawn.value))

  const load = () => fetching.run(im.fetchConversations)

  usePageShow(() => (shown.value = true))
  usePageHide(() => (shown.value = false))
  watch(
    () => shown.value && im.wukongImConnected,
    (ready) => ready && load(),
    { immediate: true },
  )
  watch([shown, found], () => (now.value = Date.now()))
  // The tab outlives a change of account.
  watch(
    () => im.uid,
    (_, last) => last && (search.value = ''),
  )
  watch(search, () => {
    drawn.value = ROWS_AT_A_TIME
    scrollPageTo(0, 0)
  })

  function drawMore() {
    if (drawn.value < found.value.length) drawn.value += ROWS_AT_A_TIME
  }

  return reactive({
    search,
    rows,
    now,
    loading: computed(() => fetching.active),
    failed: computed(() => im.conversationsFailed),
    load,
    drawMore,
  })
}
