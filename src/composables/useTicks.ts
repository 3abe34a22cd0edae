import { computed, reactive } from 'vue'
import type { Id } from '@/api/types/common'

/**
 * The ticked rows of a list, as a set of ids that outlives paging and searching until `clear`.
 * In a long list, call `has` only in the row's own component (`TickRow`): a tick then redraws that row alone.
 */
export function useTicks<Row extends { id: Id }>(rows: () => readonly Row[]) {
  const ids = reactive(new Set<string>())
  const keyOf = ({ id }: { id: Id }) => String(id)
  const has = (row: Row) => ids.has(keyOf(row))

  function set(row: Row, ticked: boolean) {
    if (ticked) ids.add(keyOf(row))
    else ids.delete(keyOf(row))
  }

  const all = computed({
    get: () => rows().length > 0 && rows().every(has),
    set: (ticked) => rows().forEach((row) => set(row, ticked)),
  })

  return reactive({
    ids,
    count: computed(() => ids.size),
    /** For the `v-model` of "全选": it follows the rows. */
    all,
    /** The ticked ones among the rows, in the list's order. */
    chosen: () => rows().filter(has),
    has,
    set,
    toggle: (row: Row) => set(row, !has(row)),
    clear: () => ids.clear(),
  })
}
