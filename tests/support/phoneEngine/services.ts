/*
 * Answers the app's calls to payment, sign-in, sharing, gallery, camera and permissions by asking
 * whoever holds the phone. These calls end in a dialog, mostly through `handOver`, which turns the
 * chosen button into the caller's success or failure callback. Payments first read their bill from
 * the sandbox server to word the dialog, and post to the same address when the outcome is success.
 * A mini program payment also sends the app to the background and brings it back.
 */
import { paymentInWords } from '../../../sandbox/device/bills'
import { asRecord, asText } from '@/utils/loose'
import { splitAddress } from '@/utils/url'
import { inert } from './inert'
import type { createDialogs } from './dialogs'
import type { PhoneOs } from './nativeSide'

type Callback = (result: unknown) => void

/**
 * The order counts: `FAILED` is the position of '失败', while success is recognised by its label.
 * Index 2 succeeds, 0 fails with code -100, and any other index is a cancellation with code -2.
 */
const OUTCOMES = ['失败', '取消', '成功']
const FAILED = 0

const WECHAT = { weixin: '微信授权' }
const SIGN_IN: Record<PhoneOs, Record<string, string>> = {
  android: WECHAT,
  ios: { ...WECHAT, apple: 'Apple 授权' },
  harmonyos: { ...WECHAT, huawei: '华为授权' },
}

interface Surroundings {
  origin: string
  osName: PhoneOs
  ask: ReturnType<typeof createDialogs>['ask']
  leave: () => void
  comeBack: () => void
}

/** What other apps and services of the phone answer, as whoever holds it decides. */
export function createServices({ origin, osName, ask, leave, comeBack }: Surroundings) {
  // `value` prefills the dialog's field, and what the field holds at the end goes to `done`;
  // callers that pass no value ignore that result or wrap it themselves.
  async function handOver(title: string, text: string, done: Callback, fail: Callback, value?: string) {
    const answer = await ask({ title, text, buttons: OUTCOMES, value })
    if (OUTCOMES[answer.index] === '成功') done(answer.value)
    else fail({ code: answer.index === FAILED ? -100 : -2, message: answer.index === FAILED ? 'fail' : 'cancel' })
  }

  // The field starts with the path of the app's own logo, so choosing success without typing still
  // yields a picture.
  const pickPicture = (title: string, done: (path: string) => void, fail: Callback) =>
    handOver(title, '图片', (path) => done(asText(path)), fail, '_www/static/icon/logo.png')

  function send(message: unknown, done: Callback, fail: Callback) {
    const { title, href, miniProgram } = asRecord(message)
    // Fields of `miniProgram` are spread last, so its own title or link replaces the one of the
    // message.
    const card = { title, link: href, ...asRecord(miniProgram) }
    const name = miniProgram ? 'wechat.shareMiniProgram' : 'wechat.shareWebPage'
    // Reported as soon as the app shares, before the dialog is answered, so a cancelled share is
    // recorded too.
    void fetch(`${origin}/sandbox/device-calls`, { method: 'POST', body: JSON.stringify({ name, payload: card }) })
    void handOver('分享到微信', asText(title), done, fail)
  }

  /** The mini program's order page takes the payment while the app is in the background, and tells the app nothing. */
  function launchMiniProgram({ path }: { path: string }, done: Callback, fail: Callback) {
    async function payOrder() {
      // The app learns only that the launch worked; the payment's outcome never reaches this
      // callback. A path such as "civilianOrderDetail?id=7" goes on to bill 7, while one without
      // an id or for another page ends here.
      done({})
      const { id } = splitAddress(path).query
      if (!path.includes('civilianOrderDetail') || !id) return
      leave()
      const bill = `${origin}/sandbox/mall-bills/${id}`
      const says = paymentInWords(await (await fetch(bill)).json())
      const { index } = await ask({ title: '小程序支付', text: says, buttons: OUTCOMES })
      // The bill is posted and answered before `comeBack`, so an app that asks for its order on
      // returning finds the payment already sent.
      if (OUTCOMES[index] === '成功') await fetch(bill, { method: 'POST' })
      comeBack()
    }
    void handOver('打开微信小程序', path, () => void payOrder(), fail)
  }

  return {
    payment: inert({
      getChannels: (done: Callback) => done([{ id: 'wxpay' }]),
      async request(_channel: unknown, order: unknown, done: Callback, fail: Callback) {
        // The order may come as JSON text or as an object; only its `prepayid` is used, to find
        // the bill.
        const { prepayid } = asRecord(typeof order === 'string' ? JSON.parse(order) : order)
        const bill = `${origin}/sandbox/bills/${asText(prepayid)}`
        const says = paymentInWords(await (await fetch(bill)).json())
        // `done` waits for the sandbox's answer to the POST, so the app does not go on before the
        // payment has reached the server.
        await handOver('微信支付', says, () => void fetch(bill, { method: 'POST' }).then(done), fail)
      },
    }),
    oauth: inert({
      getServices: (done: Callback) =>
        done(
          Object.entries(SIGN_IN[osName]).map(([id, title]) => {
            // The sandbox's server takes the name of a demo account as the authorization code.
            const authorize = (done: Callback, fail: Callback) => handOver(title, '账号', done, fail, 'customer')
            return inert({
              id,
              logout: (done: () => void) => done(),
              authorize: (done: Callback, fail: Callback) => authorize((code) => done({ code }), fail),
              // The one code is put in both places of the result, so the same login serves WeChat
              // and Apple.
              login: (done: Callback, fail: Callback) =>
                authorize(
                  (code) => done({ target: { authResult: { code }, appleInfo: { authorizationCode: code } } }),
                  fail,
                ),
            })
          }),
        ),
    }),
    share: inert({
      getServices: (done: Callback) => done([inert({ id: 'weixin', authenticated: true, send, launchMiniProgram })]),
    }),
    gallery: inert({
      pick: (done: Callback, fail: Callback) => pickPicture('相册', (path) => done({ files: [path] }), fail),
      save: (path: string, done: Callback, fail: Callback) => handOver('保存到相册', path, () => done({}), fail),
    }),
    camera: inert({
      getCamera: () => inert({ captureImage: (done: Callback, fail: Callback) => pickPicture('相机', done, fail) }),
    }),
    android:
      osName === 'android'
        ? inert({
            // A refusal also goes to `done`, as `deniedAlways`, and failing and cancelling count
            // alike. The names are granted or denied together.
            requestPermissions: (names: string[], done: Callback) =>
              handOver(
                '权限',
                names.join('\n'),
                () => done({ granted: names }),
                () => done({ deniedAlways: names }),
              ),
          })
        : undefined,
  }
}
