import { asRecord, isPresent } from '@/utils/loose'

/** How far the phone's clock may run ahead of the server's. */
const CLOCK_SLACK_MS = 2 * 60_000
const GATEWAY_CODES = [502, 503, 504]

interface Placement<Order> {
  send: () => Promise<Order>
  /** Looks among the customer's orders for the same one, placed at this time or later. */
  findPlaced: (since: number) => Promise<Order | undefined>
}

/** The request may have been carried out although no answer of the server came back. */
function isUnanswered(error: unknown) {
  const { code, msg } = asRecord(error)
  return (!isPresent(code) && !msg) || GATEWAY_CODES.includes(Number(code))
}

/** The server takes every request for a new order, so after one that timed out the next first looks for that order. */
export function createPlacementGuard() {
  let unansweredSince: number | undefined

  return async function placeOnce<Order>({ send, findPlaced }: Placement<Order>): Promise<Order> {
    const placed = unansweredSince && (await findPlaced(unansweredSince - CLOCK_SLACK_MS))
    if (placed) return placed

    const sentAt = Date.now()
    try {
      return await send()
    } catch (error) {
      if (isUnanswered(error)) unansweredSince ??= sentAt
      throw error
    }
  }
}
