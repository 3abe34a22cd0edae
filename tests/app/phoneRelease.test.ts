/*
 * Runs the built phone releases against the sandbox. An engine without a DOM launches them at an
 * address with a stored session, and what they draw is read back as text; the order at the end is
 * tapped through PhoneApp in browser pages instead. The launches share one sandbox state, so it is
 * reset before each page of the long loop and before each order.
 */
import { withQuery } from '@/utils/url'
import { sessionStorageOf } from '../../sandbox/console/enter'
import { resetState } from '../../sandbox/core/state'
import { requestsTo } from '../../sandbox/core/traffic'
import { isOnline, sendChat } from '../../sandbox/im'
import { allPages } from '../support/allPages'
import { expect, test } from '../support/journey'
import { createPhoneEngine } from '../support/phoneEngine'
import { createNotes } from '../support/phoneEngine/notes'
import { PhoneApp } from '../support/PhoneApp'

// One after another: each may have to build the releases first, which also takes its time.
test.describe.configure({ mode: 'default', timeout: 270_000 })

for (const osName of ['android', 'harmonyos'] as const) {
  test(`the release for ${osName} chats, passes a query on and opens every page without a DOM`, async ({
    sandbox,
    faults,
  }) => {
    const engine = await createPhoneEngine(osName)
    const launch = (address: string, storage: object) => {
      // Each launch gets notes of its own, so drawn never reports what an earlier launch has
      // shown.
      const { screen, drawn } = createNotes()
      const app = engine.launch({ origin: sandbox.url, address, osName, screen, storage, faults })
      return { ...app, drawn }
    }

    const chat = launch('/pages/message/index', sessionStorageOf('customer'))
    // The message is meant to arrive over the open connection, so it is sent only once the
    // customer counts as online.
    await expect.poll(() => isOnline('customer')).toBe(true)
    sendChat({ from: 'service', to: 'customer', content: '您的药已经配好了' })
    await expect.poll(chat.drawn).toContain('您的药已经配好了')

    // One decoding too many would turn %25 into % and give '50% A&B=#+'. The other signs would cut
    // or change the query if they were passed on unencoded.
    const title = '50%25 A&B=#+'
    chat.navigateTo(withQuery('/pages/index/productList/index', { id: 21, source: 'category', categoryTitle: title }))
    await expect.poll(() => requestsTo('getMedicineC3')[0]?.params.category_2).toBe(title)

    for (const page of ['pages/index/consultation/index', 'pages/live/files/complain/transactionComplaint']) {
      // reLaunch closes the other pages, so nothing lies beneath this one and the back key has to
      // lead home.
      chat.reLaunch(`/${page}`)
      await expect.poll(chat.route).toBe(page)
      chat.pressBack()
      await expect.poll(chat.route).toBe('pages/index/index')
    }
    chat.switchOff()

    // A link to a page that has nothing for a guest.
    const link = { clipboard_goto_pending: '/pages/mine/subPackages/address/index', AuthorizationExpiry: '1' }
    // Spread last, the link's values win over those of the session, so the expiry of '1' applies.
    const expired = launch('/pages/index/gotoLoading', { ...sessionStorageOf('customer'), ...link })
    await expect.poll(expired.route).toBe('pages/login/index')
    expired.switchOff()

    for (const { path, sample: sampleOf } of allPages) {
      const sample = sampleOf()
      resetState()
      const phone = launch(withQuery(path, sample.query ?? {}), {
        ...(sample.as && sessionStorageOf(sample.as)),
        ...sample.storage,
      })
      // An empty drawing is not true either, so the poll waits until something is drawn and the
      // network has gone quiet. The short interval matters because the loop covers so many pages.
      await expect.poll(() => phone.drawn() && phone.network.isQuiet(), { message: path, intervals: [20] }).toBe(true)
      phone.switchOff()
    }
  })
}

test('both phone releases take an order from the home page to the payment', async ({ context, sandbox, faults }) => {
  for (const osName of ['ios', 'harmonyos'] as const) {
    // Keeps the cart and the order of the first release out of the second run.
    resetState()
    const phone = await PhoneApp.create(await context.newPage(), sandbox.url, faults, osName)
    await phone.open('/pages/index/index', { as: 'customer' })
    await phone.tap('药品清单')
    await phone.tap('增加数量')
    await phone.tap('结算')
    await phone.tap('确认订单')
    await phone.answerDevice('微信支付')
    await phone.isAt('/pages/mine/myOrders/index')
    await phone.tap('返回')
    await expect(phone.button('查看订单')).toBeVisible()
    phone.close()
  }
})
