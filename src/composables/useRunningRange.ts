import { ref } from 'vue'
import type { DateRange } from '@/utils/date'
import { usePageReturn } from './usePageShow'

/** A range to choose, which is the `usual` one at first. On a page that stays open, one that ends today goes on to do so. */
export function useRunningRange(usual: () => DateRange) {
  const range = ref(usual())
  let last = usual()

  usePageReturn(() => {
    const { start, end } = range.value
    const now = usual()
    if (end === last.end && end !== now.end)
      range.value = { start: start === last.start ? now.start : start, end: now.end }
    last = now
  })
  return range
}
