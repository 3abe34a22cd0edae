/*
 * Swipes through a feed of more than 300 lectures, timing each swipe until the next title shows,
 * and compares the cost near the 300th with that near the fifth. At the end it also counts the
 * video elements in the feed.
 */
import { videoUrl } from '../sandbox/media/videos'
import { lectures } from '../sandbox/seed/courses/knowledge'
import { expect, test } from '../tests/support/journey'
import { FEED_PATH, LectureFeed } from '../tests/support/LectureFeed'
import { fastest, meter, report } from './support/measure'

const SWIPES = 304

test('swiping through 300 lectures', async ({ app }) => {
  test.setTimeout(600_000)
  const model = lectures().get(101)
  // The ids run from 1001 to 1324, twenty beyond the last swipe, so the feed does not run out.
  lectures().rows = Array.from({ length: SWIPES + 20 }, (_, at) => {
    const id = 1001 + at
    return { ...model, id, title: `第 ${at} 讲`, link: videoUrl('portrait', id) }
  })

  await app.open(FEED_PATH, { query: { id: 1001 } })
  const feed = new LectureFeed(app)
  await expect(feed.title).toHaveText('第 0 讲')
  const { cost } = await meter(app.page)

  const costs: number[] = []
  for (let swipes = 1; swipes <= SWIPES; swipes++) {
    const swipe = async () => {
      await feed.swipe(0, -300)
      await feed.title.filter({ hasText: `第 ${swipes} 讲` }).waitFor()
    }
    costs.push(await cost(swipe))
  }

  // costs[0] belongs to the first swipe, so this takes four swipes on either side: 1 to 9 around
  // the fifth, and 296 to 304 around the 300th.
  const around = (swipe: number) => fastest(costs.slice(swipe - 5, swipe + 4))
  report({ name: 'Lecture feed: the 300th swipe', value: around(300), unit: 'ms' })
  report({
    name: 'Lecture feed: the 300th swipe against the fifth',
    value: around(300) / around(5),
    unit: '×',
    limit: 2,
  })
  report({
    name: 'Lecture feed: video elements by then',
    value: await feed.frame.locator('video').count(),
    unit: '',
    limit: 3,
  })
})
