import { onBeforeUnmount, watch } from 'vue'
import type { CartRow } from '@/api/types/cart'
import type { Id } from '@/api/types/common'
import { tryRequest } from '@/common/request'
import { usePageTimer } from '@/composables/usePageTimer'

const SAVE_PAUSE_MS = 750

/** Changes lines and saves them: a tick at once, a quantity when its stepper has come to rest. */
export function useCartEdits(rows: () => CartRow[], reload: () => unknown) {
  const timers = usePageTimer()
  /** What the server has not taken yet. */
  const unsaved = new Map<Id, Partial<Pick<CartRow, 'num' | 'is_selected'>>>()
  /** Cancels the save of a quantity whose stepper has not come to rest. */
  const cancelSave = new Map<Id, () => void>()

  // A reload caused by another line brings back the server's old values.
  watch(rows, (loaded) => loaded.forEach((row) => Object.assign(row, unsaved.get(row.id))))

  /** Saves a line with its quantity and tick. A later save of its quantity would tick it again. */
  async function save(row: CartRow, is_selected: boolean) {
    const { id, num } = row
    const edit = { num, is_selected }
    cancelSave.get(id)?.()
    cancelSave.delete(id)
    unsaved.set(id, edit)
    row.is_selected = is_selected

    const isSaved = Boolean(await tryRequest('editCart', { id, ...edit }))
    if (unsaved.get(id) === edit) unsaved.delete(id)
    return isSaved
  }

  async function saveQuantity(id: Id) {
    const row = rows().find((held) => held.id === id)
    if (row) await save(row, true)
    reload()
  }

  // Leaving the page ends the timers, and the last taps would be lost with them.
  onBeforeUnmount(() => rows().forEach((row) => cancelSave.has(row.id) && save(row, true)))

  function changeQuantity(row: CartRow, num: number) {
    if (num === row.num) return
    row.num = num
    unsaved.set(row.id, { ...unsaved.get(row.id), num })
    cancelSave.get(row.id)?.()
    cancelSave.set(
      row.id,
      timers.after(SAVE_PAUSE_MS, () => saveQuantity(row.id)),
    )
  }

  async function select(chosen: CartRow[], selected: boolean) {
    const saves = await Promise.all(chosen.map((row) => save(row, selected)))
    if (saves.includes(true)) reload()
  }

  return { changeQuantity, select }
}
