import { appendFileSync } from 'node:fs'
import { expect, type Page } from '@playwright/test'
import { FIGURES_FILE, type Figure } from './figures'

/** Adds a row to the table of `npm run bench`, and fails the benchmark when the figure is over its limit. */
export function report(figure: Figure) {
  appendFileSync(FIGURES_FILE, `${JSON.stringify(figure)}\n`)
  expect.soft(figure.value, figure.name).toBeLessThanOrEqual(figure.limit ?? Infinity)
}

/** A tick must show in the very next frame, however long the list is. */
export const reportTick = (list: string, value: number) =>
  report({ name: `A tick among ${list}`, value, unit: 'ms', limit: 16 })

/** Other work on the machine only ever adds to a time, so of several runs of the same work the fastest tells its cost. */
export const fastest = (times: number[]) => Math.min(...times)

/** For runs that differ on any machine, such as the starts of a process or a player, or the pages of a list. */
export const median = (times: number[]) => [...times].sort((a, b) => a - b)[Math.floor(times.length / 2)] ?? NaN

/** Chromium's own counters for a page and the frames inside it. */
export async function meter(page: Page) {
  const session = await page.context().newCDPSession(page)
  await session.send('Performance.enable', { timeDomain: 'threadTicks' })

  async function read(name: string) {
    const { metrics } = await session.send('Performance.getMetrics')
    return metrics.find((metric) => metric.name === name)?.value ?? NaN
  }

  /** One collection frees a closed page's script objects, and only a later one the elements that they held. */
  async function afterCollection(name: string) {
    for (let round = 0; round < 3; round++) await session.send('HeapProfiler.collectGarbage')
    return read(name)
  }

  return {
    /** The main thread's processor time for an action and the frame that draws it, in milliseconds. */
    async cost(action: () => Promise<unknown>) {
      const before = await read('TaskDuration')
      await action()
      await page.evaluate(() => new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve))))
      return ((await read('TaskDuration')) - before) * 1000
    },
    heapMb: async () => (await afterCollection('JSHeapUsedSize')) / 2 ** 20,
    listeners: () => afterCollection('JSEventListeners'),
  }
}
