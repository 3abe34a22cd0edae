import { computed, nextTick, reactive, ref, watch, type Ref } from 'vue'
import { usePageHide, usePageShow } from '@/composables/usePageShow'
import { usePageTimer } from '@/composables/usePageTimer'
import type { ChatLine } from '@/api/types/chat'
import type { History } from './useHistory'

export const BOTTOM_ID = 'bottom-scroll-view'
export const ANCHOR_ID = 'scroll-anchor'

/** A new line scrolls the list to its end, and only this many stay drawn: a long chat then costs no more than a short one. */
const LINES_KEPT = 30
const SETTLE_MS = 200
const AFTER_RETURN_MS = 150

/** Which lines of a chat are drawn, and where the list scrolls to. */
export function useChatScroll(lines: Ref<ChatLine[]>, history?: Pick<History, 'loadOlder'>) {
  const timers = usePageTimer()
  const drawnCount = ref(LINES_KEPT)
  const drawn = computed(() => lines.value.slice(-drawnCount.value))
  const target = ref('')
  /** The anchor's distance from the list's end, which older lines do not change. */
  const anchorBottom = ref(0)
  let viewTopToEnd = 0
  let isHidden = false
  let grewWhileHidden = false

  /** The list scrolls only when its target changes, so clear it first. The wait also lets the line be drawn. */
  async function scrollTo(id: string) {
    target.value = ''
    await nextTick()
    target.value = id
  }

  function scrollToBottom() {
    timers.clear()
    void scrollTo(BOTTOM_ID)
    // A phone may still be laying the lines out.
    timers.after(SETTLE_MS, () => scrollTo(BOTTOM_ID))
  }

  function drawOlderInPlace() {
    timers.clear()
    anchorBottom.value = viewTopToEnd
    drawnCount.value = drawn.value.length + LINES_KEPT
    void scrollTo(ANCHOR_ID)
  }

  function onScroll({ scrollHeight, scrollTop }: Record<'scrollHeight' | 'scrollTop', number>) {
    viewTopToEnd = scrollHeight - scrollTop
  }

  function onReachTop() {
    if (drawn.value.length < lines.value.length) drawOlderInPlace()
    else void history?.loadOlder(drawOlderInPlace)
  }

  function onNewLine() {
    drawnCount.value = LINES_KEPT
    grewWhileHidden = isHidden
    scrollToBottom()
  }

  // A new line may sort in above a pending one, so compare the last several lines, not only the last.
  watch(lines, (now, before) => {
    const known = new Set(before.slice(-LINES_KEPT).map(({ id }) => id))
    const end = now.slice(-Math.max(known.size, 1))
    if (end.some(({ id }) => !known.has(id))) onNewLine()
  })

  usePageHide(() => (isHidden = true))
  usePageShow(() => {
    if (grewWhileHidden) timers.after(AFTER_RETURN_MS, scrollToBottom)
    isHidden = grewWhileHidden = false
  })

  return reactive({ drawn, target, anchorBottom, scrollToBottom, onScroll, onReachTop })
}
