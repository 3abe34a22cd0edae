import { shallowRef, triggerRef } from 'vue'
import type { LiveChatRow } from '@/api/types/liveChat'
import { firstText } from '@/utils/loose'

export type ChatLines = ReturnType<typeof createChatLines>

export const nickOf = (row: LiveChatRow) => (row.mine ? '我' : row.nick || '观众')

const makesLine = (row: LiveChatRow) => firstText(row.text) !== '' && !row.skipChatListRow

/** Every line of the visit, oldest first. A batch costs the same however many there are. */
export function createChatLines() {
  const lines = shallowRef<LiveChatRow[]>([])
  const positions = new Map<string, number>()

  const positionOf = (row?: LiveChatRow) => positions.get(firstText(row?.id))

  function add(row: LiveChatRow) {
    const id = firstText(row.id)
    if (id) positions.set(id, lines.value.length)
    lines.value.push(row)
  }

  function addOrRename(row: LiveChatRow) {
    const position = positionOf(row) ?? lines.value.length
    const known = lines.value[position]
    if (known) lines.value[position] = { ...known, nick: row.nick, mine: row.mine }
    else add(row)
  }

  // The host keeps only the newest messages, so our lines that are older than its history stay.
  function replaceWith(history: LiveChatRow[]) {
    const replaced = lines.value.splice(positionOf(history[0]) ?? 0)
    replaced.forEach((row) => positions.delete(firstText(row.id)))
    history.forEach(add)
  }

  function applyBatch(rows: LiveChatRow[], replace: boolean) {
    const spoken = rows.filter(makesLine)
    if (replace) replaceWith(spoken)
    else spoken.forEach(addOrRename)
    triggerRef(lines)
  }

  return {
    applyBatch,
    count: () => lines.value.length,
    from: (position: number) => lines.value.slice(position),
  }
}
