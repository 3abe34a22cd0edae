import { onBeforeUnmount, watch } from 'vue'
import type { CartRow } from '@/api/types/cart'
import type { Id } from '@/api/types/common'
import { tryRequest } from '@/common/request'
import { usePageTimer } from '@/composables/usePageTimer'

const SAVE_PAUSE_MS = 750

const saveCartRow = ({ id, num, is_selected }: CartRow) => tryRequest('editCart', { id, num, is_selected })

/** Ticks or unticks the lines and saves them, quantities included. Resolves with whether the server took all. */
export async function saveRows(rows: CartRow[], selected: boolean) {
  for (const row of rows) row.is_selected = selected
  return (await Promise.all(rows.map(saveCartRow))).every(Boolean)
}

/** Changes lines and saves them: a tick at once, a quantity when its stepper has come to rest. */
export function useCartEdits(rows: () => CartRow[], onSaved: () => void) {
  const timers = usePageTimer()
  const unsaved = new Map<Id, { num: number; cancelSave: () => void }>()

  // A reload caused by another line brings back the server's old quantity; keep the one that is not saved yet.
  watch(rows, (loaded) => {
    for (const row of loaded) row.num = unsaved.get(row.id)?.num ?? row.num
  })

  async function save(id: Id) {
    const edit = unsaved.get(id)
    const row = rows().find((held) => held.id === id)
    if (row) await saveRows([row], true)
    if (unsaved.get(id) === edit) unsaved.delete(id)
    onSaved()
  }

  // Leaving the page ends the timers, and the last taps would be lost with them.
  onBeforeUnmount(() =>
    saveRows(
      rows().filter((row) => unsaved.has(row.id)),
      true,
    ),
  )

  function changeQuantity(row: CartRow, num: number) {
    if (num === row.num) return
    row.num = num
    unsaved.get(row.id)?.cancelSave()
    unsaved.set(row.id, { num, cancelSave: timers.after(SAVE_PAUSE_MS, () => save(row.id)) })
  }

  async function select(chosen: CartRow[], selected: boolean) {
    // This saves their quantities too. A later save of those would tick the lines again.
    for (const { id } of chosen) {
      unsaved.get(id)?.cancelSave()
      unsaved.delete(id)
    }
    if (await saveRows(chosen, selected)) onSaved()
  }

  return { changeQuantity, select }
}
