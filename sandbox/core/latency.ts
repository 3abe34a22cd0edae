import type { MiddlewareHandler } from 'hono'
import { sleep } from '@/utils/async'

/** Delays each request and each answer by up to `mostMs`, most of them a little, so that they overtake one another. */
export function randomLatency(mostMs: number): MiddlewareHandler {
  const travel = () => sleep(Math.random() ** 3 * mostMs)

  return async (context, next) => {
    const { signal } = context.req.raw
    await travel()
    // The request of a closed window must not reach the next journey's state.
    if (signal.aborted) return context.body(null, 408)
    await next()
    await travel()
  }
}
