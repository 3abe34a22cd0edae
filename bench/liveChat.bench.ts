/*
 * Posts 10,000 messages to a live room in rounds of 200 while the video plays, and times each
 * round until its last message is in view. Heap growth and the number of drawn lines are read
 * before the chat is scrolled back, since that scrolling would change both. The numbers in the
 * message texts then show whether any was lost or drawn twice.
 */
import { sleep } from '@/utils/async'
import { guest, postToGroup } from '../sandbox/im'
import { LiveId, liveRoomOf } from '../sandbox/seed/live/liveRooms'
import { expect, test } from '../tests/support/journey'
import { LiveViewer } from '../tests/support/LiveViewer'
import { fastest, meter, report } from './support/measure'

const MESSAGES = 10_000
const SENDERS = 1000
const ROUND = 200
const GAP_MS = 10
const DRAWN_AT_MOST = 60

const textOf = (number: number) => `第${number}条留言`

/** Scrolls the chat back to its start and returns the numbers of the messages that it then shows. */
async function readBack(chat: Element) {
  while (!chat.querySelector('.notices')) {
    // The offset is negative because the newest line is at 0 and older ones lie above it. The
    // browser clamps it to the furthest point, and the loop goes on until the notices at the
    // chat's start are drawn.
    chat.scrollTop = -chat.scrollHeight
    await new Promise(requestAnimationFrame)
  }
  return [...String(chat.textContent).matchAll(/第(\d+)条留言/g)].map(([, number]) => Number(number))
}

test('a busy chat costs as much at its end as at its start', async ({ app }) => {
  test.setTimeout(10 * 60_000)
  const viewer = await LiveViewer.open(app)
  await viewer.sees('平安是福')
  await viewer.seesVideoPlay()
  const { room_id } = liveRoomOf(LiveId.live)
  const { cost, heapMb } = await meter(app.page)

  async function sendRound(first: number) {
    const startedAt = performance.now()
    for (let sent = 0; sent < ROUND; sent++) {
      // Each message is due at a fixed time from the start of its round, the 150th at 1,490 ms for
      // example, so the time spent on posting does not add up from one message to the next.
      await sleep(startedAt + sent * GAP_MS - performance.now())
      postToGroup(room_id, textOf(first + sent), { from: guest(`观众${(first + sent) % SENDERS}`) })
    }
    await expect(viewer.text(textOf(first + ROUND - 1))).toBeInViewport({ timeout: 60_000 })
  }

  const heapBefore = await heapMb()
  const costs: number[] = []
  for (let first = 0; first < MESSAGES; first += ROUND) costs.push(await cost(() => sendRound(first)))
  const heapGrowth = (await heapMb()) - heapBefore
  const drawn = await viewer.chatLines.count()
  await viewer.seesVideoPlay()

  const numbers = await viewer.frame.getByRole('log').evaluate(readBack)
  // With 9,998 distinct numbers among 10,000 read, two messages are lost and two lines are
  // doubled.
  const distinct = new Set(numbers).size
  // The first thousand warm the page up.
  const [early, late] = [fastest(costs.slice(5, 25)), fastest(costs.slice(-20))]

  const name = 'Live chat, 10,000 messages at 100 a second'
  report({ name: `${name}: lost`, value: MESSAGES - distinct, unit: '', limit: 0 })
  report({ name: `${name}: doubled`, value: numbers.length - distinct, unit: '', limit: 0 })
  report({ name: `${name}: main thread for 200 at the end`, value: late, unit: 'ms' })
  report({ name: `${name}: the end against the start`, value: late / early, unit: '×', limit: 1.25 })
  report({ name: `${name}: heap growth`, value: heapGrowth, unit: 'MB', limit: 30 })
  report({ name: `${name}: lines laid out`, value: drawn, unit: '', limit: DRAWN_AT_MOST })
})
