import { guest, postToGroup } from '../sandbox/im'
import { LiveLessonId, pastViewers } from '../sandbox/seed/live/liveLessons'
import { LiveId, liveRoomOf } from '../sandbox/seed/live/liveRooms'
import { Anchor } from '../tests/support/Anchor'
import { test } from '../tests/support/journey'
import { fastest, meter, report } from './support/measure'
import { PAGES_BEYOND, reportAppendCosts } from './support/paging'

const SENDERS = 100
const BURST = 100
const MESSAGES = 10_000
/**
 * Every page makes Vue compare all rows before it, so the late one costs about 1.7 times the second, and in some runs
 * just over twice. The limit guards against laying all of them out again, which costs more than that in every run.
 */
const VIEWERS = { name: "A live's viewers", rowClass: 'viewer', pageSize: 50, latePage: 40 }

test("a line of the anchor's chat costs as much after 10,000 messages as after 500", async ({ app }) => {
  test.setTimeout(10 * 60_000)
  await (await Anchor.open(app)).goLive()
  const { room_id } = liveRoomOf(LiveId.draft)
  const { cost } = await meter(app.page)
  let sent = 0

  async function send(count: number) {
    for (const last = sent + count; sent < last;) {
      postToGroup(room_id, `第${++sent}条留言`, { from: guest(`观众${sent % SENDERS}`) })
    }
    const shows = (text: string) => document.querySelector('[role=log]')?.textContent?.includes(text)
    await app.page.waitForFunction(shows, `第${sent}条留言`, { polling: 50 })
  }

  const costs: number[] = []
  while (sent < MESSAGES) {
    await send(BURST)
    costs.push(await cost(() => send(1)))
  }
  // The first five bursts warm the page up.
  const [early, late] = [fastest(costs.slice(5, 25)), fastest(costs.slice(-20))]
  report({ name: "Anchor's chat: a line after 10,000 messages", value: late, unit: 'ms' })
  report({ name: "Anchor's chat: the same against one after 500", value: late / early, unit: '×', limit: 1.25 })
})

test("a live's viewers append their fortieth page as cheaply as their second", async ({ app }) => {
  test.setTimeout(300_000)
  const viewers = pastViewers()
  while (viewers.length < (VIEWERS.latePage + PAGES_BEYOND) * VIEWERS.pageSize)
    viewers.push(...viewers.slice(0, VIEWERS.pageSize))

  await app.open('/pages/live/files/liveCenter/data', { as: 'service', query: { pid: 101, liveid: LiveLessonId.live } })
  await reportAppendCosts(app, VIEWERS)
})
