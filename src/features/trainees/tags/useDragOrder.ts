import { reactive, ref } from 'vue'

interface Drag {
  from: number
  startY: number
  /** How far the row has moved, in px. */
  offset: number
}

/** Reorders rows of one height by touch. The rows only shift while the finger is down; the order changes as it lifts. */
export function useDragOrder<Row>(list: { rows: Row[] }, rowHeight: number) {
  const drag = ref<Drag>()

  const fingerY = ({ touches }: TouchEvent) => touches[0]?.clientY ?? 0
  const placeOf = ({ from, offset }: Drag) => from + Math.round(offset / rowHeight)

  function start(from: number, event: TouchEvent) {
    drag.value = { from, startY: fingerY(event), offset: 0 }
  }

  function move(event: TouchEvent) {
    if (!drag.value) return
    const { from, startY } = drag.value
    const [highest, lowest] = [-from * rowHeight, (list.rows.length - 1 - from) * rowHeight]
    drag.value.offset = Math.min(Math.max(fingerY(event) - startY, highest), lowest)
  }

  function end() {
    if (!drag.value) return
    const rows = [...list.rows]
    rows.splice(placeOf(drag.value), 0, ...rows.splice(drag.value.from, 1))
    list.rows = rows
    drag.value = undefined
  }

  /** How far a row is drawn from its place. */
  function shiftOf(index: number) {
    if (!drag.value) return 0
    const { from, offset } = drag.value
    const to = placeOf(drag.value)
    if (index === from) return offset
    if (index > from) return index <= to ? -rowHeight : 0
    return index >= to ? rowHeight : 0
  }

  return reactive({ start, move, end, shiftOf, isHeld: (index: number) => drag.value?.from === index })
}
