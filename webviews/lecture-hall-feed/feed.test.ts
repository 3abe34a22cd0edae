/*
 * Runs the feed's real settings, source, list, deck and swipe modules together against a scripted
 * server and fake video elements, with fake time. `open` builds that chain, loads the entry page,
 * shows the deck and fetches the neighbours, so a test starts from a settled feed. Tests then drag
 * or flick and look at three things: which pages and details were asked for, which addresses are
 * playing, and which are loaded. The last cases cover only the wording of a start failure.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { deferred } from '@testing/scope'
import { ApiError } from '@/utils/failure'
import { createDeck } from './deck'
import { createFeedList } from './feedList'
import { readSettings } from './settings'
import { createSource } from './source'
import { startFailureText } from './startUp'
import { createSwipe } from './swipe'

/**
 * Has just the parts of a video element that these tests touch. As in a browser, `load` pauses,
 * rewinds to 0 and clears the error, so a test can tell whether a position was restored after a
 * reload.
 */
class FakeVideo extends EventTarget {
  src = ''
  paused = true
  currentTime = 0
  error?: object
  load = () => void Object.assign(this, { paused: true, currentTime: 0, error: undefined })
  play = async () => void (this.paused = false)
  pause = () => void (this.paused = true)
  removeAttribute = () => void (this.src = '')
}

const SIZE = { width: 400, height: 1000 }
const lectures = (...ids: number[]) => ids.map((id) => ({ id, link: `v${id}` }))
/**
 * The async variant also lets pending promises run between timers, so `wait(0)` is enough to let a
 * resolved detail take effect.
 */
const wait = (ms: number) => vi.advanceTimersByTimeAsync(ms)

/**
 * `pages` maps a page number to the server's answer, and an `Error` there is thrown. It is read at
 * request time, so a test can replace an entry later to let a failed page succeed.
 */
async function open(query: string, pages: Record<number, unknown>, detail: () => Promise<unknown> = async () => ({})) {
  const asked: unknown[] = []
  const settings = readSettings(`?${query}`)
  const source = createSource(async (apiName, { page = 0, id }: { page?: number; id?: string }) => {
    // List requests carry a page number and detail requests only an id, so `asked` mixes 2 with
    // 'detail 2' in the order of asking.
    asked.push(page || `detail ${id}`)
    if (apiName === 'getKnowledgeDetail') return { data: await detail() }
    if (pages[page] instanceof Error) throw pages[page]
    return { data: pages[page] }
  }, settings)
  const list = createFeedList(source, settings)
  const deck = createDeck(list, source)
  const swipe = createSwipe(deck, SIZE)
  const videos = deck.panels.map((panel) => {
    const video = new FakeVideo()
    panel.attach(video as unknown as HTMLVideoElement)
    return video
  })

  // The entry must be loaded before the deck shows it. Waiting for the prefetch as well means that
  // a first swipe already finds its neighbours.
  await list.loadEntry()
  deck.show()
  await deck.prefetch()

  // Leaves the finger down, so that a test can look at the middle of a gesture or move on from
  // there.
  function drag(dy: number, dx = 0) {
    swipe.start({ x: 0, y: 0 })
    swipe.move({ x: dx, y: dy })
  }

  async function flick(dy: number, dx = 0) {
    drag(dy, dx)
    swipe.end()
    // No transition ends here, so the slide is finished by its own time limit of 400 ms; a shorter
    // wait would leave the swipe uncommitted.
    await wait(400)
  }

  const playing = () => videos.filter(({ paused }) => !paused).map(({ src }) => src)
  // Sorted, so the expectation does not depend on which panel holds which item.
  const loaded = () => videos.map(({ src }) => src).sort()
  return { asked, list, deck, swipe, videos, drag, flick, playing, loaded }
}

beforeEach(() => void vi.useFakeTimers())

describe('paging', () => {
  it('starts at the entry and has its neighbours ready on both sides', async () => {
    const pages = { 1: lectures(1, 2), 2: lectures(3, 4), 3: lectures(5) }
    const { asked, flick, playing, loaded } = await open('page=2&page_size=2&initial_id=3&index=1', pages)
    // Page 2 is the entry, then the tail asks for page 3 and the head for page 1. Items 1 and 2 go
    // in front, which moves the place from 0 to 2, still on lecture 3.
    expect([asked, playing(), loaded()]).toEqual([[2, 3, 1], ['v3'], ['v2', 'v3', 'v4']])

    await flick(300)
    expect(playing()).toEqual(['v2'])
    // From lecture 2, three swipes reach lecture 5; the fourth is refused, because page 3 held one
    // row of a possible two and so ended the list.
    for (let swipes = 0; swipes < 4; swipes++) await flick(-300)
    expect([asked, playing(), loaded()]).toEqual([[2, 3, 1], ['v5'], ['', 'v4', 'v5']])
  })

  it('starts at the lecture that was tapped, even if a new one has pushed it to the next page', async () => {
    const pages = { 1: lectures(9, 1), 2: lectures(2, 3), 3: lectures(4) }
    // Page 1 lacks lecture 2, so page 2 is loaded before the place is chosen: index 2 of 9, 1, 2,
    // 3. The `index=1` of the query would have given lecture 1.
    const { playing, flick } = await open('page_size=2&initial_id=2&index=1', pages)
    expect(playing()).toEqual(['v2'])
    await flick(300)
    expect(playing()).toEqual(['v1'])
  })

  it('goes on past a page of repeats, but not for ever', async () => {
    // Page 2 adds nothing new, so page 3 is asked for at once; it brings lecture 2 and the round
    // stops before page 4.
    const past = await open('page_size=1', { 1: lectures(1), 2: lectures(1), 3: lectures(2), 4: lectures(3) })
    expect(past.asked).toEqual([1, 2, 3])
    const endless = await open('page_size=1', new Proxy({}, { get: () => lectures(1) }))
    // One request for the entry and five for pages of repeats, the most in a row.
    expect(endless.asked).toHaveLength(6)
  })

  it('asks for a failed page again when a swipe is refused', async () => {
    const pages = { 1: lectures(1), 2: new Error('down') as unknown }
    const { flick, playing } = await open('page_size=1', pages)
    pages[2] = lectures(2)
    // With nothing after lecture 1, this swipe locks no axis and only asks for page 2 again; the
    // next one can then move.
    await flick(-300)
    expect(playing()).toEqual(['v1'])
    await flick(-300)
    expect(playing()).toEqual(['v2'])
  })

  it('reads science lives, and asks for none of their details', async () => {
    // The rows lie one `data` deeper here, and those that are not records are dropped. Index 5 is
    // cut down to the single row left.
    const rows = { data: [null, { live_id: 7, live_name: '名', live_cover: 'c' }, 'text'] }
    const { list, asked } = await open('list_source=popular_science&initial_id=9&index=5', { 1: rows })
    expect([list.at(), asked]).toMatchObject([{ id: '7', title: '名', cover: 'c', link: '' }, [1]])
  })
})

it('goes on in a lecture where the connection has dropped it', async () => {
  const { deck, videos, playing } = await open('', { 1: lectures(1) })
  const video = videos.find(({ src }) => src === 'v1')
  // This is the state after a dropped connection: stopped at 90 with an error. Since `load`
  // rewinds to 0, ending at 90 proves that the place was put back.
  Object.assign(video ?? {}, { paused: true, currentTime: 90, error: {} })
  deck.playCurrent()
  await wait(0)
  expect([playing(), video?.currentTime]).toEqual([['v1'], 90])
})

describe('a lecture without an address', () => {
  const pages = { 1: [...lectures(1), { id: 2 }, ...lectures(3, 4, 5)] }

  it.each([
    [0, 'v2'],
    [1, 'v3'],
    [3, 'v5'],
  ])('plays its late detail only while it is current (%i swipes later)', async (swipes, expected) => {
    // The detail stays open until the swipes are done, so it arrives when lecture 2, 3 or 5 is
    // current. Only in the first case may it start playing.
    const detail = deferred()
    const { asked, flick, playing } = await open('initial_id=2', pages, () => detail.promise)
    for (let done = 0; done < swipes; done++) await flick(-300)
    detail.resolve({ link: 'v2' })
    await wait(0)
    expect([playing(), asked]).toEqual([[expected], [1, 'detail 2']])
  })

  it('asks once for a detail that fails, until the user insists', async () => {
    const { asked, deck } = await open('initial_id=2', pages, () => Promise.reject(new Error('down')))
    await wait(1000)
    expect(asked).toEqual([1, 'detail 2'])
    deck.playCurrent()
    await wait(0)
    expect(asked).toEqual([1, 'detail 2', 'detail 2'])
  })

  it('keeps no older source, and its play button asks again', async () => {
    // The first detail succeeds but holds no address, so it stays remembered and waiting changes
    // nothing. Only `playCurrent` fetches the second one.
    const details = [{}, { play_url: 'v2' }]
    const { deck, flick, playing, loaded } = await open('initial_id=4', pages, async () => details.shift())
    await flick(300)
    await flick(300)
    await wait(1000)
    expect([playing(), loaded()]).toEqual([[], ['', 'v1', 'v3']])

    deck.playCurrent()
    await wait(0)
    expect(playing()).toEqual(['v2'])
  })
})

describe('gestures', () => {
  const pages = { 1: lectures(1, 2) }

  it.each([
    [-210, 'v1'],
    [-220, 'v2'],
    [500, 'v1'],
  ])('a drag of %i px leaves %s playing', async (dy, expected) => {
    // The threshold is 0.22 × 1000 = 220 px and counts as reached at exactly 220. The drag of 500
    // px points before the first item, so it is refused however long it is.
    const { flick, playing } = await open('', pages)
    await flick(dy)
    expect(playing()).toEqual([expected])
  })

  it('starts the incoming video under the finger, and stops it when the finger goes back', async () => {
    const { swipe, drag, playing } = await open('', pages)
    drag(-300)
    await wait(1000)
    expect(playing()).toEqual(['v1', 'v2'])
    // The axis is already locked, so the drag goes on past the start of the list at a quarter of
    // its length: 100 × 0.25 = 25.
    swipe.move({ x: 0, y: 100 })
    expect(swipe.track.offset).toBe(25)
    swipe.end()
    await wait(400)
    expect(playing()).toEqual(['v1'])
  })

  it('hides the chrome past half the width, until the next item', async () => {
    const { swipe, flick } = await open('', pages)
    const offsets = []
    // Half of 400 is 200 and must be exceeded: 200 falls back to 0, while 240 hides the chrome at
    // 400. The vertical swipe then resets it to 0.
    for (const [dy, dx] of [
      [0, 200],
      [0, 240],
      [-300, 0],
    ] as const) {
      await flick(dy, dx)
      offsets.push(swipe.chrome.offset)
    }
    expect(offsets).toEqual([0, 400, 0])
  })

  it("does not undo the user's pause by a retry", async () => {
    const { deck, playing } = await open('', pages)
    deck.pauseCurrent()
    await wait(1000)
    expect(playing()).toEqual([])
  })
})

// Only a message that starts with 'API ' and a name counts as a missing entry; the server's plain
// '数据不存在' gets the general text.
it.each([
  ['API getKnowledgeDetail 不存在', '接口未注册，请更新 App'],
  ['数据不存在', '加载失败'],
])('words the failure "%s"', (msg, text) => expect(startFailureText(new ApiError(msg, { msg }))).toBe(text))
