/*
 * Opens the share sheet of a package page and follows its ways out: the short link, the poster and
 * the refusal by the album. Where a link comes out, it is taken from the recorded device call, as
 * copied text or as a code in the saved picture, and opened in a second app. That app must arrive
 * at the same route and query as the first.
 */
import type { VNode } from 'vue'
import { answerNext } from '../../sandbox/core/faults'
import { deviceCalls, requestsTo } from '../../sandbox/core/traffic'
import { BUCKET_PATH } from '../../sandbox/rest/sharing/objectStorage'
import type { App } from '../support/App'
import { expect, test } from '../support/journey'
import { pageSamples } from '../support/pageSamples'
import { decodeQr } from '../support/pictures'

const PACKAGE = 'pages/index/comboDetail/index'

async function openSheet(app: App) {
  await app.open(`/${PACKAGE}`, { ...pageSamples[PACKAGE], as: 'manager' })
  await app.tap('分享')
}

/** No page that is built asks for the short link yet, so this sets `useshort` on the sheet that is open. */
function offerShortLink(app: App) {
  return app.page.evaluate(() => {
    // A worklist that starts at the app's root node. `for...of` also visits what is pushed during
    // the loop, so it runs until the whole tree has been seen.
    const nodes = [(document.querySelector('#app') as { _vnode?: VNode })._vnode]
    for (const node of nodes) {
      const { component, children } = node ?? {}
      // Vue keeps a component's props reactive inside its instance, so the write makes the open
      // sheet render again with the link offered.
      if (component && 'useshort' in component.props) component.props.useshort = true
      // What a component renders hangs under `subTree`; plain elements keep their nodes in
      // `children`, which can also be text and is then skipped.
      if (component) nodes.push(component.subTree)
      else if (Array.isArray(children)) nodes.push(...(children as VNode[]))
    }
  })
}

async function openPoster(app: App) {
  await openSheet(app)
  await app.tap('生成二维码')
}

test('a short link is copied, and opens the shared page', async ({ app, newApp }) => {
  await openSheet(app)
  await offerShortLink(app)
  await app.tap('生成短链')
  await app.answerModal('短链生成成功', '复制')
  await app.seesToast('已复制到粘贴板')
  expect(requestsTo('QrCodeMap')[0]?.params).toMatchObject({ is_new: true, expire: 0 })

  const friend = await newApp()
  // The copied link keeps its route in the hash, and `open` wants it without the #.
  await friend.open(new URL(String(deviceCalls('clipboard.write')[0]?.text)).hash.slice(1), { as: 'customer' })
  await friend.isAt(`/${PACKAGE}`, app.route.query)
})

test('a saved poster carries a code that opens the shared page', async ({ app, newApp }) => {
  await openPoster(app)
  await app.tap('保存到手机')
  await app.answerDevice('保存到相册')
  await app.seesToast('保存成功，从相册中分享吧')
  expect(requestsTo('QrCodeMap').map(({ params }) => Object.keys(params))).toEqual([['value']])

  // The text is split off so that the remaining fields can be compared as the picture's exact
  // size.
  const { text = '', ...size } = decodeQr(deviceCalls('album.save')[0]?.filePath)
  expect(size).toEqual({ width: 3000, height: 5336 })
  const friend = await newApp()
  await friend.open(new URL(text).hash.slice(1), { as: 'customer' })
  await friend.isAt(`/${PACKAGE}`, app.route.query)
})

test('a poster whose code cannot be loaded is not saved', async ({ app }) => {
  answerNext({ name: 'getQrCode', data: { url: '/media/gone.png' } })
  await openPoster(app)
  await app.tap('保存到手机')
  await app.seesToast('图片生成失败')
  // The failure must come before the device is asked to save anything.
  expect(deviceCalls('album.save')).toEqual([])
  await app.tap('关闭')
  await expect(app.page.getByRole('dialog')).toHaveCount(0)
})

test('a poster that the album refuses leads to the permission settings', async ({ app }) => {
  await app.open('/pages/mine/subPackages/appDownload/index', { as: 'service' })
  // Set after the page has opened, since session storage belongs to its origin, and before the
  // save that has to be refused.
  await app.page.evaluate(() => sessionStorage.setItem('sandbox-denied', 'album'))
  await app.button('分享').first().click()
  await app.tap('微信')
  await app.tap('保存至相册')
  await app.answerModal('需要对相册进行授权才能保存')
  // The settings open some time after the dialog is answered, hence the poll.
  await expect.poll(() => deviceCalls('permissions.openSettings')).toHaveLength(1)
})

test('the object storage refuses a form that the server did not sign', async ({ app }) => {
  const file = { name: 'a.png', mimeType: 'image/png', buffer: Buffer.from('a') }
  const multipart = { key: 'a.png', policy: btoa('{}'), 'x-oss-signature': 'forged', file }
  expect((await app.page.request.post(app.origin + BUCKET_PATH, { multipart })).status()).toBe(403)
})
