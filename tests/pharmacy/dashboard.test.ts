/*
 * Drives the dashboard in a browser and checks it from two sides: what the screen shows, and which
 * requests the sandbox recorded. A fault is armed just before the step that sends its request;
 * holdNext gives back the function that lets the held answer go. The exports run on into the
 * device's own dialogs, which the tests answer in the user's place. The last test moves the page's
 * clock to see the period follow the day.
 */
import { readFile } from 'node:fs/promises'
import { failNext, holdNext } from '../../sandbox/core/faults'
import { requestsTo } from '../../sandbox/core/traffic'
import type { App } from '../support/App'
import { openFromMine } from '../support/backOffice'
import { expect, test } from '../support/journey'

const EXPORTS = '/pages/mine/subPackages/dashboard/detail'

const exportDays = (app: App) => app.button('每日统计').first().click()

test('the figures follow source, column and period, and a day is exported', async ({ app }) => {
  const audience = app.page.getByRole('group', { name: '看课人次' })
  const views = app.page.getByRole('group', { name: '观看人次' })
  await openFromMine(app, '数据看板', { as: 'manager' })
  await expect(audience).toContainText(/[1-9]/)
  // Kept as text, because the later checks ask only that a filter changes the figures, not what
  // they become. The wait above must come first, or a page still loading could serve as the
  // baseline.
  const before = { audience: await audience.innerText(), views: await views.innerText() }

  await app.choose('来源统计', '小程序')
  await expect(audience).not.toHaveText(before.audience, { useInnerText: true })
  expect(requestsTo('getFunnelData')).toHaveLength(1)
  await app.choose('栏目', '四季养生讲堂')
  await expect(views).not.toHaveText(before.views, { useInnerText: true })
  // With the answer held, the moment without figures lasts until release(); otherwise it could
  // pass before the check for zero groups sees it.
  const release = holdNext({ name: 'getAnalysisOverviewV2' })
  // A day in last year lies outside the current month whenever the test runs, so "本月" has to lose
  // its pressed state.
  await app.pickDate('起始时间', `${new Date().getFullYear() - 1}-11-15`)
  await expect(app.button('本月').first()).toHaveAttribute('aria-pressed', 'false')
  await expect(views).toHaveCount(0)
  release()
  await expect(views).toContainText(/\d/)
  await expect
    .poll(() => requestsTo('getAnalysisOverviewV2').at(-1)?.params.start_time)
    .toContain('-11-15T00:00:00.000')

  await app.tap('数据下载')
  await exportDays(app)
  await app.sees('导出成功，选择打开方式')
  await app.tap('WPS/Office')
  // The wait for the download starts together with the answer, since an event fired before anyone
  // listens would be missed.
  const [download] = await Promise.all([app.page.waitForEvent('download'), app.answerDevice('选择应用打开')])
  expect(download.suggestedFilename()).toMatch(/^经销商统计_每日_.{10}\.xlsx$/)
  // An xlsx file is a ZIP archive and so begins with PK. The s flag lets the dot run across line
  // breaks in the binary data.
  expect(await readFile(await download.path(), 'utf8')).toMatch(/^PK.*陈晓岚/s)

  // fetch runs in the test process, without the browser's session, so the export's address alone
  // must not yield the file.
  const [{ url = '' } = {}] = requestsTo('getDealerStatisticsListEport')
  expect((await fetch(url)).status).toBe(401)
})

test('a refused export says so, and a file that no app takes stays saved', async ({ app }) => {
  await app.open(EXPORTS, { as: 'admin', os: 'harmony' })
  failNext({ name: 'getDealerStatisticsListEport' })
  await exportDays(app)
  await app.seesToast('导出失败，请重试或缩小日期范围')

  await exportDays(app)
  await app.tap('微信')
  await app.seesToast('当前环境不支持分享到微信')
  await exportDays(app)
  await app.tap('WPS/Office')
  await app.answerDevice('打开文件', '失败')
  await app.seesToast('文件已保存，请用 WPS/Office 打开')
})

test('the next morning "本月" reaches to the new day', async ({ app }) => {
  // Holds undefined until both requests have gone out, which is what the first poll waits for.
  const periodEnds = () =>
    (['getAnalysisOverviewV2', 'getFunnelData'] as const).map((name) => requestsTo(name).at(-1)?.params.end_time)
  // Installed before the page opens, so that the page takes its dates from this clock from the
  // start.
  await app.page.clock.install()
  await openFromMine(app, '数据看板', { as: 'manager' })
  await expect.poll(periodEnds).not.toContain(undefined)
  const [lastNight] = periodEnds()
  await app.leave()
  await app.page.clock.fastForward('24:00:00')
  await app.comeBack()
  await expect.poll(periodEnds).not.toContain(lastNight)
  await expect(app.button('本月').first()).toHaveAttribute('aria-pressed', 'true')
})
