import { paymentInWords } from '../../../sandbox/device/bills'
import { asRecord, asText } from '@/utils/loose'
import { inert } from './inert'
import type { createDialogs } from './dialogs'

type Callback = (result: unknown) => void

const OUTCOMES = ['失败', '取消', '成功']
const FAILED = 0

/** What other apps and services of the phone answer, as whoever holds it decides. */
export function createServices(origin: string, { ask }: ReturnType<typeof createDialogs>) {
  async function handOver(title: string, text: string, done: Callback, fail: Callback, value?: string) {
    const answer = await ask({ title, text, buttons: OUTCOMES, value })
    if (OUTCOMES[answer.index] === '成功') done(answer.value)
    else fail({ code: answer.index === FAILED ? -100 : -2, message: answer.index === FAILED ? 'fail' : 'cancel' })
  }

  const pickPicture = (title: string, done: (path: string) => void, fail: Callback) =>
    handOver(title, '图片', (path) => done(asText(path)), fail, '_www/static/icon/logo.png')

  const weixin = (members: object) => [inert({ id: 'weixin', authenticated: true, ...members })]

  return {
    payment: inert({
      getChannels: (done: Callback) => done([{ id: 'wxpay' }]),
      async request(_channel: unknown, order: unknown, done: Callback, fail: Callback) {
        const { prepayid } = asRecord(typeof order === 'string' ? JSON.parse(order) : order)
        const bill = `${origin}/sandbox/bills/${asText(prepayid)}`
        const says = paymentInWords(await (await fetch(bill)).json())
        await handOver('微信支付', says, () => void fetch(bill, { method: 'POST' }).then(done), fail)
      },
    }),
    oauth: inert({
      getServices: (done: Callback) =>
        done(
          weixin({
            // The sandbox's server takes the name of a demo account as the authorization code.
            authorize: (authorized: Callback, fail: Callback) =>
              handOver('微信授权', '账号', (code) => authorized({ code }), fail, 'customer'),
          }),
        ),
    }),
    share: inert({
      getServices: (done: Callback) =>
        done(
          weixin({
            send: (message: unknown, sent: Callback, fail: Callback) =>
              handOver('分享到微信', JSON.stringify(message, null, 1), sent, fail),
            launchMiniProgram: (page: unknown, opened: Callback, fail: Callback) =>
              handOver('打开微信小程序', JSON.stringify(page, null, 1), opened, fail),
          }),
        ),
    }),
    gallery: inert({
      pick: (done: Callback, fail: Callback) => pickPicture('相册', (path) => done({ files: [path] }), fail),
      save: (path: string, done: Callback, fail: Callback) => handOver('保存到相册', path, done, fail),
    }),
    camera: inert({
      getCamera: () => inert({ captureImage: (done: Callback, fail: Callback) => pickPicture('相机', done, fail) }),
    }),
    android: inert({
      requestPermissions: (names: string[], done: Callback, fail: Callback) =>
        handOver(
          '权限',
          names.join('\n'),
          () => done({ granted: names }),
          () => done({ deniedAlways: names }),
        ),
    }),
  }
}
