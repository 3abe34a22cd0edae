/*
 * Opens lecture lists and swipes through the video feed, with LectureFeed finding the feed's parts
 * and checking which video plays. The ids of the health lectures follow their order in the list,
 * so the tests can name the lecture expected after a swipe. Other tests feed the page failed or
 * odd answers, or read an article instead of a video.
 */
import { answerNext, failNext } from '../../sandbox/core/faults'
import { lectures } from '../../sandbox/seed/courses/knowledge'
import type { App } from '../support/App'
import { expect, test } from '../support/journey'
import { FEED_PATH, LectureFeed } from '../support/LectureFeed'
import { touch } from '../support/touch'

const LIST = 'getHomePageLectureHallListByCategoryId'

const titleOf = (id: number) => lectures().get(id).title ?? ''

async function seeMore(app: App, section: '健康讲堂' | '健康科普') {
  await app.open('/pages/index/index', { as: 'customer' })
  await app.text('查看更多').waitFor()
  await app.page.locator('.home-section', { hasText: section }).getByText('查看更多').click()
}

test('a customer swipes from the eleventh lecture back to the tenth and on past the twentieth', async ({ app }) => {
  await seeMore(app, '健康讲堂')
  await app.sees('全部', titleOf(110))
  await app.scrollToEnd()
  await app.text(titleOf(111)).click()
  // With ten lectures to a page starting at id 101, the eleventh is 111, on page 2 at index 0.
  await app.isAt(FEED_PATH, { id: '111', page: '2', index: '0', category_id: '' })

  const feed = new LectureFeed(app)
  await expect(feed.title).toHaveText(titleOf(111))
  await expect(feed.frame.getByText('主讲人：何立').first()).toBeVisible()
  await expect(feed.button('全屏播放')).toBeVisible()
  await feed.playsOnly(111)

  for (let id = 110; id <= 121; id++) {
    // The first swipe pulls down, back to 110 on the page before; the others push up, one lecture
    // at a time. Ending at 121 crosses into the third page, so the feed has to load in both
    // directions.
    await feed.swipe(0, id === 110 ? 300 : -300)
    await expect(feed.title).toHaveText(titleOf(id))
    await feed.playsOnly(id)
  }
  await expect(feed.button('全屏播放')).toBeHidden()

  await feed.swipe(240)
  // A sideways swipe moves the title out of view without changing the lecture, which still plays
  // once the title is back.
  await expect(feed.title).not.toBeInViewport()
  await feed.swipe()
  await expect(feed.title).toBeInViewport({ ratio: 1 })
  await feed.playsOnly(121)

  await feed.swipe()
  await feed.button('播放').tap()
  await feed.playsOnly(121)
  await feed.button('返回').tap()
  await app.isAt('/pages/mine/subPackages/moreHealthLectures/index')
})

test('in full screen a swipe leaves the lecture alone, and afterwards the feed goes on', async ({ app }) => {
  await app.open(FEED_PATH, { query: { id: 111, page: 2, page_size: 10 } })
  const feed = new LectureFeed(app)
  await feed.button('全屏播放').tap()
  await expect(feed.fullScreenVideo).toHaveAttribute('src', /\/111\//)

  const lift = await touch(feed.fullScreenVideo, 0, 300)
  // Checked while the finger is still down, since a feed that followed the movement would already
  // show another lecture. The same distance outside full screen leads on to 112.
  await feed.playsOnly(111)
  await lift()
  await feed.fullScreenVideo.evaluate(() => document.exitFullscreen())
  await expect(feed.title).toHaveText(titleOf(111))

  await feed.swipe(0, -300)
  await feed.playsOnly(112)
})

test('a link opens the science lives; a visitor may complain, and "返回" leads home', async ({ app }) => {
  await app.open(FEED_PATH, { query: { id: 706, index: 5, list_source: 'popular_science' } })
  const feed = new LectureFeed(app)
  await expect(feed.title).toHaveText('吃出好肠胃')
  await feed.swipe(0, -300)
  await expect(feed.title).toHaveText('睡眠与健康')

  await feed.button('投诉').tap()
  await app.answerModal('投诉功能需要登录', '取消')
  // The link opened the feed directly, so there is no earlier page to return to and the way back
  // ends at home.
  await feed.button('返回').tap()
  await app.isAt('/pages/index/index')
})

test('the feed says what is wrong, and shows markup as text', async ({ app }) => {
  const feed = new LectureFeed(app)
  const open = () => app.open(FEED_PATH, { query: { id: 1 } })

  failNext({ name: LIST, status: 404, msg: '数据不存在' })
  await open()
  await expect(feed.frame.getByRole('status')).toHaveText('加载失败')

  // Text where a list is expected has to count as an empty feed and not as a failure.
  answerNext({ name: LIST, data: 'nothing' })
  await open()
  await expect(feed.frame.getByRole('status')).toHaveText('暂无视频')

  // Borrows the video of a real lecture, so that the title is the one unusual part. The tags must
  // show up as typed characters.
  answerNext({ name: LIST, data: [{ id: 1, title: '<b>标题</b>', link: lectures().get(101).link }] })
  await open()
  await expect(feed.title).toHaveText('<b>标题</b>')

  await app.open(FEED_PATH)
  await app.seesToast('缺少内容 id')
})

test("a customer reads an article from a category's second page", async ({ app }) => {
  await seeMore(app, '健康科普')
  await app.isAt('/pages/mine/subPackages/popularizationScience/moreHealthSciencePopularization')
  await app.page.getByRole('tab', { name: '母婴健康' }).click()
  await app.sees('暂无学员数据')

  await app.page.getByRole('tab', { name: '慢病管理' }).click()
  await expect(app.page.getByRole('link')).toHaveCount(10)
  // The first page holds ten articles, and the wanted one appears after scrolling has loaded the
  // next.
  await app.scrollToEnd()
  await app.text('复诊之前，准备好这份记录').click()

  await app.sees(/^\d{4}年\d\d月\d\d日\d\d:\d\d$/, '慢病管理', '先记住三件事')
  await expect(app.page.getByRole('img', { name: /^收藏 \d+，点赞 \d+$/ })).toBeVisible()
  for (const wide of ['table', 'img']) {
    const box = await app.page.locator(`uni-rich-text ${wide}`).boundingBox()
    // Wide tables and pictures have to shrink below 390 pixels. A missing element fails here too,
    // because undefined is not less than a number.
    expect(box?.width).toBeLessThan(390)
  }
})
