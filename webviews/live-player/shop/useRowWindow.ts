import { computed, ref } from 'vue'

/** Rows drawn beyond each edge of the screen, so that a quick swipe meets no blank. */
const SPARE_ROWS = 5

/** Of a long list of equally high rows, the ones near the screen. Keep `scrollTop` up to date. */
export function useRowWindow<Row>(allRows: () => Row[], rowHeight: number) {
  const scrollTop = ref(0)
  const size = Math.ceil(window.innerHeight / rowHeight) + 2 * SPARE_ROWS

  const first = computed(() => {
    const wanted = Math.floor(scrollTop.value / rowHeight) - SPARE_ROWS
    return Math.max(0, Math.min(wanted, allRows().length - size))
  })

  return {
    scrollTop,
    /** The position of the first of these rows in the whole list. */
    first,
    rows: computed(() => allRows().slice(first.value, first.value + size)),
    /** For the list element: it stays as high as all the rows together. */
    listStyle: computed(() => ({
      height: `${allRows().length * rowHeight}px`,
      paddingTop: `${first.value * rowHeight}px`,
    })),
  }
}
