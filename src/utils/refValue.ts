import { isRecord } from './loose'

interface Cell<T> {
  value: T
}

const isCell = (holder: unknown): holder is Cell<unknown> => isRecord(holder) && 'value' in holder

/** The value behind a getter or in a cell; anything else is its own value. */
export function readRefValue<T>(holder: (() => T) | Cell<T> | T): T
export function readRefValue(holder: unknown) {
  if (typeof holder === 'function') return holder()
  return isCell(holder) ? holder.value : holder
}

/** Hands the value to a setter or puts it into a cell; any other holder is left alone. */
export function writeRefValue<T>(holder: ((value: T) => void) | Cell<T> | undefined, value: T) {
  if (typeof holder === 'function') holder(value)
  else if (isCell(holder)) holder.value = value
}
