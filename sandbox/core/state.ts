import type { Id } from '@/api/types/common'
import { sameId } from '@/utils/loose'
import { notFound } from './answers'

const resetters: (() => void)[] = []

/** Runs whenever the sandbox goes back to its seed; for whatever `defineState` cannot hold, such as sockets. */
export const onReset = (task: () => void) => void resetters.push(task)

export const resetState = () => resetters.forEach((reset) => reset())

/** A piece of the sandbox's memory. It is seeded at its first use, so one seed may read another. */
export function defineState<T>(seed: () => T): () => T {
  let state: { value: T } | undefined
  onReset(() => (state = undefined))
  return () => (state ??= { value: seed() }).value
}

/** Rows with ids, found by an id in either form. */
export class Table<Row extends { id: Id }> {
  private lastId: number
  private unlisted: Row[] = []

  constructor(public rows: Row[] = []) {
    this.lastId = Math.max(0, ...rows.map((row) => Number(row.id) || 0))
  }

  find(id: unknown) {
    const hasId = (row: Row) => sameId(row.id, id)
    return this.rows.find(hasId) ?? this.unlisted.find(hasId)
  }

  /** Answers 404 when there is no such row. */
  get(id: unknown): Row {
    return this.find(id) ?? notFound()
  }

  insert(fields: Omit<Row, 'id'>): Row {
    const row = { ...fields, id: ++this.lastId } as Row
    this.rows.push(row)
    return row
  }

  /** The row is found by its id, but is not among `rows`. */
  insertUnlisted(fields: Omit<Row, 'id'>): Row {
    const row = { ...fields, id: ++this.lastId } as Row
    this.unlisted.push(row)
    return row
  }

  remove(id: unknown) {
    this.rows = this.rows.filter((row) => !sameId(row.id, id))
  }
}

export const defineTable = <Row extends { id: Id }>(seed: () => Row[] = () => []) =>
  defineState(() => new Table(seed()))
