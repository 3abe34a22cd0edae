/*
 * Follows a published release through its ways onto the phone: hot update, full package and store.
 * The release is published before the app opens, because the app asks for it through checkApp at
 * the start. answerDevice then plays the phone's part and decides whether an installation
 * succeeds.
 */
import { deviceCalls, requestsTo } from '../../sandbox/core/traffic'
import { publishRelease } from '../../sandbox/rest/app/appServices'
import { expect, test } from '../support/journey'

const HOME = '/pages/index/index'

const checkedVersions = () => requestsTo('checkApp').map(({ params }) => params.version)

test('a hot update installs unasked and restarts with the session', async ({ app }) => {
  publishRelease({ version: '1.2.0', hot_update: true })
  await app.open(HOME, { as: 'customer' })
  await app.answerDevice('安装更新')
  // The second check comes after the restart and reports 1.2.0, which shows that the new version
  // is the one running.
  await expect.poll(checkedVersions).toEqual([expect.any(String), '1.2.0'])
  expect(await app.stored('token')).toBeTruthy()
  // The snapshot that carried the session over the restart must not be left behind.
  expect(await app.stored('_app_restart_snapshot')).toBeUndefined()
})

test('an update waits until a course link has been settled, which a restart would lose', async ({ app }) => {
  publishRelease({ version: '1.2.0', hot_update: true })
  await app.open(HOME, { query: { bindCode: 31 } })
  await app.sees('健康讲堂')
  // The absence of a request means something only after the page has settled.
  await app.quiet()
  expect(requestsTo('checkApp')).toEqual([])
})

test('a failed hot update falls back to the full package, and that to the store', async ({ app }) => {
  publishRelease({ version: '1.2.0', hot_update: true })
  await app.open(HOME)
  // Each failure leads one step on: the hot update to the dialog, the full package to the store.
  await app.answerDevice('安装更新', '失败')
  await app.seesToast('安装失败: ')
  await app.sees('发现新版本', 'V1.2.0')
  await app.tap('立即更新')
  await app.answerDevice('安装更新', '失败')
  await app.answerDevice('打开应用商店')
  expect(deviceCalls('runtime.openStore')[0]?.url).toMatch(/^market:\/\/details\?id=./)
  await app.tap('暂不')
  await expect(app.text('发现新版本')).toBeHidden()
})

test('no package is fetched over plain HTTP', async ({ app }) => {
  // The host merely begins like the loopback address, so an exemption for local servers must not
  // go by the prefix.
  const url = 'http://127.0.0.1.evil.invalid/app'
  publishRelease({ version: '1.2.0', hot_update: true, hot_update_pkg_url: url, download_url: url })
  await app.open(HOME)
  await app.tap('立即更新')
  await app.answerDevice('打开应用商店')
  expect(deviceCalls('runtime.install')).toEqual([])
})

for (const [os, link] of [
  ['ios', /^itms-apps:\/\/.+\/app\/./],
  ['harmony', /^https:.+\/app\/detail\?id=.+&channelId=SHARE&source=appshare$/],
] as const) {
  test(`a mandatory update on ${os} leads to the store and cannot be put off`, async ({ app }) => {
    // hot_update is set here as well, yet on these two systems the button leads to the store.
    publishRelease({ version: '1.2.0', hot_update: true, mandatory_update: true })
    await app.open(HOME, { os })
    await app.tap('立即更新')
    await app.answerDevice('打开应用商店')
    expect(deviceCalls('runtime.openStore')[0]?.url).toMatch(link)
    // Coming from the store without an update must not get the user past the dialog.
    await app.sees('发现新版本')
    await expect(app.button('暂不')).toBeHidden()
  })
}
