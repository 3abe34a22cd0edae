export const PICKUP_CODE_LENGTH = 4

export interface PickupBoxes {
  digits: string[]
  /** The place of the focused box; -1 for none. */
  focused: number
}

export const emptyBoxes = (): PickupBoxes => ({ digits: Array<string>(PICKUP_CODE_LENGTH).fill(''), focused: -1 })

/** Typing into an empty box moves the focus forward, and deleting there moves it back. A filled box keeps the focus. */
export function typeIntoBox({ digits, focused }: PickupBoxes, box: number, content: string): PickupBoxes {
  const digit = content.replace(/\D/g, '').slice(-1)
  const neighbour = digit ? Math.min(box + 1, PICKUP_CODE_LENGTH - 1) : Math.max(box - 1, 0)
  return { digits: digits.map((kept, at) => (at === box ? digit : kept)), focused: digits[box] ? focused : neighbour }
}
