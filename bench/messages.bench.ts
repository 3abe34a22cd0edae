import { guest, postToPerson } from '../sandbox/im'
import { userOf } from '../sandbox/seed/users'
import { expect, test } from '../tests/support/journey'
import { median, meter, report } from './support/measure'

const CHATS = 2000

test('searching the message tab', async ({ app }) => {
  for (let number = 1; number <= CHATS; number++) {
    const time = Date.now() - number * 3_600_000
    postToPerson(userOf('admin'), `请问订单 ${number} 发货了吗？`, { from: guest(`学员${number}`), time })
  }
  await app.open('/pages/message/index', { as: 'admin' })
  await app.sees('学员1')
  const { cost } = await meter(app.page)
  const firstSender = app.page.locator('.conversation__sender').first()

  // Each text replaces every row on the screen, which is the most that one keystroke can cost.
  const costs: number[] = []
  for (const digit of [2, 3, 4, 5, 6, 7, 8, 9, 1]) {
    costs.push(
      await cost(async () => {
        await app.fill('搜索', `学员${digit}`)
        await expect(firstSender).toHaveText(`学员${digit}`)
      }),
    )
  }
  report({ name: 'A search keystroke over 2,000 conversations', value: median(costs), unit: 'ms', limit: 50 })
})
