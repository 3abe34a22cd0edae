/*
 * Shares a package page as a poster and checks the saved picture by decoding its code and opening
 * the link as another user. The failing cases check that a poster with a missing code never
 * reaches the album, and that the storage turns down a forged upload.
 */
import { answerNext } from '../sandbox/core/faults'
import { deviceCalls, requestsTo } from '../sandbox/core/traffic'
import { BUCKET_PATH } from '../sandbox/rest/objectStorage'
import type { App } from './support/App'
import { expect, test } from './support/journey'
import { pageSamples } from './support/pageSamples'
import { decodeQr } from './support/pictures'

/**
 * Written without the leading slash, because it is also the key into `pageSamples`.
 */
const PACKAGE = 'pages/index/comboDetail/index'

async function openPoster(app: App) {
  await app.open(`/${PACKAGE}`, { ...pageSamples[PACKAGE], as: 'manager' })
  await app.tap('分享')
  await app.tap('生成二维码')
}

test('a saved poster carries a code that opens the shared page', async ({ app, newApp }) => {
  await openPoster(app)
  await app.tap('保存到手机')
  await app.answerDevice('保存到相册')
  await app.seesToast('保存成功，从相册中分享吧')
  expect(requestsTo('QrCodeMap').map(({ params }) => Object.keys(params))).toEqual([['value']])

  const { text = '', ...size } = decodeQr(deviceCalls('album.save')[0]?.filePath)
  expect(size).toEqual({ width: 3000, height: 5336 })
  const friend = await newApp()
  // The route sits in the link's hash; dropping the # leaves the path and query that `open` takes.
  await friend.open(new URL(text).hash.slice(1), { as: 'customer' })
  await friend.isAt(`/${PACKAGE}`, app.route.query)
})

test('a poster whose code cannot be loaded is not saved', async ({ app }) => {
  // The request for the code succeeds, but the picture it points to does not exist.
  answerNext({ name: 'getQrCode', data: { url: '/media/gone.png' } })
  await openPoster(app)
  await app.tap('保存到手机')
  await app.seesToast('图片生成失败')
  expect(deviceCalls('album.save')).toEqual([])
  await app.tap('关闭')
  await expect(app.page.getByRole('dialog')).toHaveCount(0)
})

test('the object storage refuses a form that the server did not sign', async ({ app }) => {
  const file = { name: 'a.png', mimeType: 'image/png', buffer: Buffer.from('a') }
  // The policy is well-formed base64, so the refusal concerns the signature.
  const multipart = { key: 'a.png', policy: btoa('{}'), 'x-oss-signature': 'forged', file }
  expect((await app.page.request.post(app.origin + BUCKET_PATH, { multipart })).status()).toBe(403)
})
