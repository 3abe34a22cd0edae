/*
 * Pins down how uploaded pictures get their keys, addresses and thumbnails, and which answers
 * count as a failed upload. The key and thumbnail cases call plain functions. The upload cases
 * replace `phone.server` to script the answers, then read `phone.requests` and `phone.toasts` to
 * see how far the code went and what the customer was told.
 */
import { describe, expect, it, vi } from 'vitest'
import { phone } from '@testing/phone'
import { storage } from '@/platform/storage'
import { buildObjectKey, uploadToOss } from './ossUpload'
import { toCardCover, toOssThumbnailUrl } from './thumbnail'
import { uploadPicture } from './uploadPicture'

const THUMBNAIL = '?x-oss-process=image/resize,w_750,h_600,m_fill/quality,q_70/format,webp'
const ENDPOINT = 'https://media.oss-cn-hangzhou.aliyuncs.com'

it.each([
  ['/tmp/a.png', 'avatar', /^avatar\/\d{13}_[\da-z]{1,6}\.png$/],
  ['/tmp/photo', '', /^\d{13}_[\da-z]+\.jpg$/],
  ['/tmp/photo.', '', /\.jpg$/],
  ['/data/com.qihe.app/cache/photo', '', /^\w+\.jpg$/],
  ['blob:http://127.0.0.1:80/5f-2a', '', /^\w+\.jpg$/],
] as const)('keys %j in the folder %j', (path, folder, key) => expect(buildObjectKey(path, folder)).toMatch(key))

// The host decides, not the text: `aliyuncs.com` inside a path changes nothing. An old query such
// as `?v=1` is replaced, while an address that already carries a process parameter, in any letter
// case, stays as it is.
it.each([
  [` ${ENDPOINT}/a.png?v=1 `, `${ENDPOINT}/a.png${THUMBNAIL}`],
  ['https://CMS.QIHE.invalid:8443/a', `https://CMS.QIHE.invalid:8443/a${THUMBNAIL}`],
  [`${ENDPOINT}/a?X-OSS-PROCESS=x`, `${ENDPOINT}/a?X-OSS-PROCESS=x`],
  ['https://other.test/aliyuncs.com/a?b', 'https://other.test/aliyuncs.com/a?b'],
  ['/static/aliyuncs.com.png', '/static/aliyuncs.com.png'],
  [null, ''],
])('gives %j the thumbnail %j', (url, thumbnail) => expect(toOssThumbnailUrl(url)).toBe(thumbnail))

it('gives a card a small cover, and one of its own where none is named', () => {
  expect(toCardCover(`${ENDPOINT}/a.png`)).toContain('w_500,h_400')
  expect(toCardCover(' ')).toBe('/static/images/share-default.jpg')
})

describe('uploadToOss', () => {
  const signature = JSON.stringify({ policy: 'p', signature: 's', security_token: 't', key: '/chosen.png' })
  const credentials = { bucket_name: 'media', region: 'cn-hangzhou', signature }

  // The request with `formData` is the upload itself, the one without asks for credentials. The
  // default `{}` plays an upload that succeeds.
  function serve(data: unknown, stored: Awaited<ReturnType<typeof phone.server>> = {}) {
    phone.server = ({ formData }) => (formData ? stored : { body: { data } })
  }

  it("posts the signed form under the server's key", async () => {
    serve(credentials)
    expect(await uploadToOss('/tmp/a.png')).toMatchObject({ key: '/chosen.png', url: `${ENDPOINT}/chosen.png` })
    // Index 0 is the request for credentials, so the form is the second request.
    expect(phone.requests[1]).toMatchObject({
      url: ENDPOINT,
      formData: { key: '/chosen.png', policy: 'p', 'x-oss-signature': 's', 'x-oss-security-token': 't' },
    })
  })

  it('prefers the address that the storage names', async () => {
    serve(credentials)
    const answer = { statusCode: 200, data: '', header: { Location: 'https://cdn.test/a' } }
    Object.assign(uni, { uploadFile: vi.fn(({ success }) => success(answer)) })
    expect((await uploadToOss('/tmp/a.png')).url).toBe('https://cdn.test/a')
  })

  // The last column tells where it stopped: 1 means the credentials were unusable and nothing was
  // uploaded, 2 means the storage's answer was refused, which includes a 204.
  it.each([
    [{ ...credentials, signature: '{' }, {}, '获取上传凭证失败', 1],
    [null, {}, '获取上传凭证失败', 1],
    [{ signature }, {}, 'OSS配置错误', 1],
    [credentials, { status: 204 }, '上传失败，请重试', 2],
    [credentials, { errMsg: 'uploadFile:fail' }, '上传失败，请重试', 2],
  ])('fails, case %#', async (data, stored, toast, requests) => {
    serve(data, stored)
    await expect(uploadToOss('/tmp/a.png')).rejects.toThrow()
    expect(phone.toasts).toEqual([toast])
    expect(phone.requests).toHaveLength(requests)
  })
})

// The 413 fails although its body has an id, and the other two fail for lack of one. The single
// request shows that nothing is retried.
it.each([{ status: 413, body: { data: { id: 1 } } }, { body: { data: { url: 'a' } } }, { body: { data: null } }])(
  'takes the upload answer %j as a failure',
  async (answer) => {
    storage.set('Authorization', 'bearer')
    phone.server = () => answer
    await expect(uploadPicture('/tmp/a.png', 'proofs')).rejects.toThrow()
    expect(phone.requests).toHaveLength(1)
  },
)
