/*
 * Presses the phone's back key over sheets, pages, a live room and a call, and checks that each
 * press takes away just the topmost thing. Where presses follow one another, the clock is
 * installed first and moved on by a second between them, since presses in quick succession count
 * as one. The call needs two apps, one for each side.
 */
import { HOME_PATH } from '@/platform/navigation'
import type { App } from '../support/App'
import { CHAT, chooseChatAction, openChat } from '../support/chat'
import { expect, test } from '../support/journey'
import { LIVE_HOST, LiveViewer } from '../support/LiveViewer'

const CART = '/pages/shopCart/index'

const dialogs = (app: App) => app.page.getByRole('dialog')

test('the back key closes what lies on top, then the page, and keeps what has been typed', async ({ app }) => {
  await app.page.clock.install()
  await app.open(CART, { as: 'customer' })
  await app.page.getByRole('group', { name: '苯磺酸氨氯地平片' }).getByRole('checkbox').click()
  await app.tap('问诊开药')
  await app.fill('已确诊疾病', '高血压')
  await app.tap('查看示例')
  // Two dialogs lie on top of each other here, the example over the form. The first press leaves
  // one, the second none.
  for (const left of [1, 0]) {
    await app.pressBack()
    await expect(dialogs(app)).toHaveCount(left)
  }
  await app.tap('问诊开药')
  await expect(app.page.getByRole('textbox', { name: '已确诊疾病' })).toHaveValue('高血压')

  // Many people press everything twice.
  await app.page.evaluate(() => [1, 2].forEach(() => window.phoneOwner.pressBack()))
  await expect(dialogs(app)).toHaveCount(0)
  // The double press closed the form and must not have left the cart too. With a second gone by,
  // the next press counts again and leads home.
  await app.page.clock.fastForward(1000)
  await app.isAt(CART)
  await app.pressBack()
  await app.isAt(HOME_PATH)
})

test('the back key closes a sheet of the live room, then the room', async ({ app }) => {
  await app.page.clock.install()
  const viewer = await LiveViewer.open(app)
  await viewer.tap('更多操作')
  await expect(viewer.dialog('管理更多')).toBeVisible()
  await app.pressBack()
  await expect(viewer.dialog('管理更多')).toBeHidden()
  await app.isAt(LIVE_HOST)
  await app.page.clock.fastForward(1000)
  await app.pressBack()
  await app.isAt(HOME_PATH)
})

test('the back key closes the actions of a chat, and asks before it hangs up', async ({ app: staff, newApp }) => {
  const customer = await newApp()
  await Promise.all([openChat(staff, 'service', 'newcomer'), openChat(customer, 'newcomer', 'service')])
  await staff.tap('更多功能')
  await staff.pressBack()
  await expect(staff.button('语音')).toHaveCount(0)
  await chooseChatAction(staff, '语音')
  await staff.answerModal('是否继续发起语音通话？', '继续')
  await customer.tap('接听')
  // The call runs in a frame of its own, so its status has to be looked up there and not in the
  // page.
  const call = customer.page.frameLocator('iframe')
  await expect(call.getByRole('status')).toHaveText('通话中…')
  // The first press is answered with staying, and the call must go on. The second ends it, which
  // the other side is told as well.
  await customer.pressBack()
  await customer.answerModal('是否挂断并退出？', '继续通话')
  await expect(call.getByRole('status')).toHaveText('通话中…')
  await customer.pressBack()
  await customer.answerModal('是否挂断并退出？', '挂断并退出')
  await customer.isAt(CHAT)
  await staff.answerModal('通话已结束')
})
