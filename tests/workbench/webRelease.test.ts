/*
 * Builds the h5 release, serves it inside a frame and follows two decisions made there. The
 * surrounding page collects the cards posted to it in `cards`. Framed by the console, the app must
 * deliver its card; framed by a stranger's origin, it must deliver none.
 */
import { buildRelease } from '../../tools/lib/bundles'
import { AgentDesk, desktop } from '../support/AgentDesk'
import { expect, test } from '../support/journey'
import { frameRelease, serveRelease } from '../support/release'

test.use(desktop)

test('the web release runs under /web alone, and posts its cards to the console and to nobody else', async ({
  page,
  sandbox,
}) => {
  // It may have to build the release first.
  test.slow()
  await buildRelease(['h5'])
  await serveRelease(page, sandbox.url)
  const missing: string[] = []
  page.on('response', (response) => response.status() === 404 && missing.push(response.url()))
  const desk = new AgentDesk(page, sandbox.url)

  await frameRelease(page, '/web#/pages/prescription/writer', { exten: 8001, customField: { recipe_id: 2, uuid: 201 } })
  await desk.sees('已选：')
  await desk.tab('处方信息')
  await desk.fillSheet()
  await desk.prescribe()
  await expect(desk.frame.getByRole('img', { name: '电子处方' })).toBeVisible()
  // Compares text rather than objects, so the order of the keys counts too, and `'1'` differs from
  // `1`.
  expect(JSON.stringify(await page.evaluate('cards'))).toBe(
    JSON.stringify([
      {
        showCardInfoMsg: '1',
        title: '李秀英 女',
        sub_title: '138****0001',
        img: 'https://api.qihe.invalid/cms/assets/placeholder-recipe-approved-picture',
        other_title_one: '高血压',
        target: '',
      },
    ]),
  )

  const review = { exten: 8001, customField: { id: 1 } }
  await frameRelease(page, '/web/#/pages/mine/subPackages/healthFormReview/index', review, 'https://stranger.invalid')
  await desk.sees('已选：')
  await desk.tab('医生建议')
  // Waits for the chat echo, so the empty list is checked only after the decision has been
  // reported.
  await Promise.all([page.waitForResponse(/chat\/echo/), desk.tap('通过')])
  expect(await page.evaluate('cards')).toEqual([])
  expect(missing).toEqual([])
})
