import type { Account } from '../../sandbox/seed/account/users'
import type { App } from './App'

/** On the login page, which opens on top of the page whose session has ended. */
export async function signInAgain(app: App, account: Account) {
  await app.isAt('/pages/login/index', { back: '1' })
  await app.page.getByRole('checkbox', { name: '已阅读并同意' }).click()
  await app.tap('微信登录')
  await app.answerDevice('微信授权', '成功', account)
}
