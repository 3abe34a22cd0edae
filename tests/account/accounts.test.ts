/*
 * Plays through what a user can do to an account: add, switch and unbind it, change its avatar or
 * phone number, sign out, move to another environment or backend, and withdraw a deletion. Faults
 * are armed just before the tap that sends the request, and the outcome is read from toasts,
 * storage and the sandbox's state. A recurring question is which stored keys outlive a change: the
 * push mark `jpush_asked_after_login` survives a sign-out and a change of backend, but not a
 * change of environment.
 */
import { failNext, holdNext } from '../../sandbox/core/faults'
import { requestsTo } from '../../sandbox/core/traffic'
import { isOnline } from '../../sandbox/im'
import { setDeletionStatus } from '../../sandbox/rest/account/account'
import { accounts, userOf } from '../../sandbox/seed/account/users'
import type { App } from '../support/App'
import { MESSAGE_TAB } from '../support/chat'
import { pickEnvironment } from '../support/environment'
import { expect, test } from '../support/journey'
import { loseAnswer } from '../support/lostAnswer'
import { pickPictureAfter } from '../support/pictures'
import { enterSmsCode } from '../support/sms'

const MINE = '/pages/mine/index'
const MY_INFO = '/pages/mine/subPackages/myInfo'
const LOGIN = '/pages/login/index'

async function addServiceAccount(app: App) {
  await enterSmsCode(app, accounts.service.phone)
  await app.tap('确定')
}

/**
 * Adding and switching both end on this page, so its arrival is awaited first. The pattern matches
 * the masked number of whichever staff account is in use.
 */
async function openAccountList(app: App) {
  await app.isAt(MINE)
  await app.text(/^139\*{4}/).click()
  await app.tap('切换账号')
}

/**
 * Leaves the picture chosen but not saved: a `blob:` source is a local preview. The size is the
 * caller's, to probe the limit from both sides.
 */
async function chooseAvatar(app: App, bytes: number) {
  await app.tap('选择图片')
  await pickPictureAfter(app, () => app.answerModal('是否继续更换头像？', '继续'), bytes)
  await expect(app.page.getByLabel('头像预览').locator('img')).toHaveAttribute('src', /^blob:/)
}

test('a manager adds an account, switches back and unbinds it, with messages still arriving', async ({ app }) => {
  await app.open(MESSAGE_TAB, { as: 'manager' })
  // The search is left with a text that finds nobody. The chat expected at the very end can be
  // seen only if this text no longer filters the list.
  await app.fill('搜索', '查无此人')
  await app.sees('无搜索结果')
  await app.page.getByRole('tab', { name: '我的' }).click()
  await openAccountList(app)
  await app.tap('添加账号')
  // The account's own number is refused without any code having been entered.
  await app.fill('手机号', accounts.manager.phone)
  await app.tap('确定')
  await app.seesToast('添加的账号不能是当前账号')
  // With the binding unanswered, storage must already belong to the new account; the success toast
  // has to wait for the release.
  const bind = holdNext({ name: 'postBindAccount' })
  await addServiceAccount(app)
  await expect.poll(() => app.stored('userinfo')).toMatchObject({ phone: accounts.service.phone })
  bind()
  await app.seesToast('添加成功')

  await openAccountList(app)
  await expect(app.page.getByRole('listitem').filter({ hasText: '当前使用' })).toContainText('139****0002')
  failNext({ name: 'switchBindAccount' })
  await app.tap('139****0001')
  await app.seesToast('切换失败，请重试')
  // A failed switch must leave the current account connected to IM, or its messages would stop.
  await expect.poll(() => isOnline('service')).toBe(true)

  await app.tap('139****0001')
  await app.seesToast('切换成功')
  await openAccountList(app)
  // Exactly one of the two may be online after the switch, so the account left behind has to be
  // disconnected.
  await expect.poll(() => [isOnline('manager'), isOnline('service')]).toEqual([true, false])
  expect(await app.stored('userinfo')).toMatchObject({ roles: ['manager', 'live_manager'] })

  await app.tap('更多')
  await app.tap('删除账户')
  await app.seesToast('删除成功')
  await expect(app.page.getByRole('listitem')).toHaveCount(1)

  await app.back()
  await app.sees('退出登录')
  await app.back()
  await app.page.getByRole('tab', { name: '消息' }).click()
  await app.sees('李秀英')
})

test('an account that could not be bound takes over, but is not reported as added', async ({ app }) => {
  await app.open(`${MY_INFO}/accountList`, { as: 'manager' })
  await app.tap('添加账号')
  failNext({ name: 'postBindAccount' })
  await addServiceAccount(app)
  await app.seesToast('添加失败，请重试')
  await openAccountList(app)
  // A list of one pattern demands exactly one row: without the binding, the manager's account is
  // not listed beside the new one.
  await expect(app.page.getByRole('listitem')).toHaveText([/139\*{4}0002当前使用/])
})

test('a customer changes the avatar and signs out, keeping the push settings', async ({ app }) => {
  await app.open(MINE, { as: 'customer' })
  await app.tap(/个人信息/)
  await app.tap('切换头像')
  await expect(app.button(/切换账号|切换系统/)).toHaveCount(0)
  // One byte over the limit. The picture can still be previewed and is refused on saving; 500,000
  // bytes pass, so the limit is inclusive and a KB counts as 1000 bytes.
  await chooseAvatar(app, 500_001)
  await app.tap('保存')
  await app.seesToast('头像不能大于 500KB')

  await app.tap('取消')
  await app.tap('切换头像')
  await chooseAvatar(app, 500_000)
  await app.tap('保存')
  await app.seesToast('已更新头像')
  await app.tap('切换头像')
  // Opened again, the preview shows the uploaded object's path in place of the local blob.
  await expect(app.page.getByLabel('头像预览').locator('img')).toHaveAttribute('src', /\/oss\/.*\/avatar\//)
  await app.tap('取消')

  // Even when the server fails to sign the user out, the phone must drop the token and go to the
  // login page.
  failNext({ name: 'userLogout' })
  await app.tap('退出登录')
  await app.answerModal('确定要退出登录吗？')
  await app.isAt(LOGIN)
  expect([await app.stored('token'), await app.stored('jpush_asked_after_login')]).toEqual([undefined, true])
})

test('another environment signs out and keeps nothing', async ({ app }) => {
  await app.open(`${MY_INFO}/index`, { as: 'manager' })
  await app.tap(/切换系统/)
  await pickEnvironment(app, '2号')
  // Choosing the environment already in use changes nothing, so the picker has to be opened again
  // for the real change.
  await app.seesToast('当前已是2号')
  await app.tap(/切换系统/)
  await pickEnvironment(app, '1号')
  await app.seesToast('已切换为1号系统')
  await app.isAt(LOGIN)
  // The chosen environment is the one value expected to be there after the wipe, as the next
  // sign-in depends on it.
  expect([await app.stored('env_systeam'), await app.stored('jpush_asked_after_login')]).toEqual([1, undefined])
})

test('a long press on the version changes the backend and signs out on the spot', async ({ app }) => {
  await app.open(`${MY_INFO}/index`, { as: 'manager' })
  // A mousedown with no mouseup keeps the press going until it counts as long; a click would end
  // it at once.
  await app.text(/^v[\d.]+（\d+） pro$/).dispatchEvent('mousedown')
  await app.chooseAction('test')
  await app.sees(/） test$/)
  const keys = ['apiHeader', 'token', 'jpush_asked_after_login'] as const
  expect(await Promise.all(keys.map((key) => app.stored(key)))).toEqual(['test', undefined, true])
})

test('a pending deletion can be withdrawn, and an approved one signs out', async ({ app }) => {
  setDeletionStatus({ account: 'customer', status: 'pending' })
  // Armed before the page opens, so its first load of the status fails and the retry button
  // appears.
  failNext({ name: 'getDestroyUserStatus' })
  await app.open(`${MY_INFO}/index`, { as: 'customer' })
  await app.tap('注销状态加载失败，点击重试')
  // The toast must report success after a single tap, although the answer to the cancellation is
  // made to go missing.
  await loseAnswer(app, 'cancelDestroyUser')
  await app.tap('取消注销')
  await app.seesToast('取消注销成功')
  await app.tap('注销账号')
  await app.isAt('/pages/mine/subPackages/deleteAccount/index')

  // Set while another page is on top; the notice appears only if the page asks for the status
  // again on return.
  setDeletionStatus({ account: 'customer', status: 'pending' })
  await app.back()
  await app.sees('注销审核中，您可点击取消注销，恢复账号正常!')
  // The approval comes between the load and the tap, so the screen still offers a withdrawal that
  // is too late.
  setDeletionStatus({ account: 'customer', status: 'approved' })
  await app.tap('取消注销')
  await app.isAt(LOGIN)
})

test('a customer changes the phone number with a code of four digits', async ({ app }) => {
  await app.open(`${MY_INFO}/modifyPhone`, { as: 'customer' })
  await app.fill('新手机号', '13700000009')
  // Five digits are one too many, and the form must stop this itself: no request may have been
  // sent.
  await app.fill('验证码', '12345')
  await app.tap('确认修改')
  await app.seesToast('请填写完整信息')
  expect(requestsTo('modifyPhone')).toEqual([])

  // This page labels its field and button differently from the defaults of `enterSmsCode`.
  await enterSmsCode(app, '13700000009', { field: '新手机号', button: '发送验证码' })
  await app.tap('确认修改')
  await app.seesToast('手机号修改成功')
  expect(userOf('customer').phone).toBe('13700000009')
})
