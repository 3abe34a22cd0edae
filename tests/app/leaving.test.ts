/*
 * Checks that an answer which arrives after the user has gone back opens nothing. Each row names a
 * page, an action on it and the request that the action waits for. The shared test starts on an
 * empty page, opens the row's page above it, holds the request, goes back and only then lets the
 * answer in. The last test turns this round: there a form is covered by another page while it is
 * being saved.
 */
import type { ApiName } from '@/api/catalog'
import { toQueryString } from '@/utils/url'
import { holdNext } from '../../sandbox/core/faults'
import { requestsTo } from '../../sandbox/core/traffic'
import { ArchiveId } from '../../sandbox/seed/archives/archives'
import { imUidOf, userOf } from '../../sandbox/seed/account/users'
import { OrderId } from '../../sandbox/seed/orders/medicineOrders'
import type { App, OpenOptions } from '../support/App'
import { ARCHIVE_LIST, codeOf, tapOnCard } from '../support/archives'
import { CHAT, chooseChatAction } from '../support/chat'
import { chooseTab, DESK, ENROLLING, startShare } from '../support/courses'
import { expect, test } from '../support/journey'
import { pageSamples } from '../support/pageSamples'
import { chooseFromMenu, TRAINEE_LIST } from '../support/trainees'

/** A page with nothing on it, so that whatever opens there can be seen. */
const EMPTY_PAGE = '/pages/mine/messagePage'

interface Row {
  path: string
  /** How to open the page; its sample when left out. */
  options?: OpenOptions
  /** The request during which the user goes back. */
  wait: ApiName
  /**
   * Does what sends the awaited request and must return without waiting for its answer, which is
   * held until the user has gone back.
   */
  begin: (app: App) => Promise<unknown>
}

const customer = userOf('customer')
/**
 * Shared by the rows that start in a chat. The partner is given by both the channel and the union
 * id.
 */
const chat: OpenOptions = { as: 'service', query: { channelId: imUidOf(customer), unionId: customer.union_id } }

const rows: Record<string, Row> = {
  'a live notice': {
    path: '/pages/mine/subPackages/message/list',
    wait: 'QrCodeMap',
    begin: (app) => app.text('直播已开始').click(),
  },
  "a trainee's order": {
    path: TRAINEE_LIST,
    wait: 'setStudentUserId',
    begin: (app) => chooseFromMenu(app, '张德顺', '药品下单'),
  },
  'the offer to cancel an earlier task': {
    path: ARCHIVE_LIST,
    wait: 'filePlaceOrder',
    begin: (app) => tapOnCard(app, codeOf(ArchiveId.running), '下单'),
  },
  "a chat partner's record": {
    path: CHAT,
    options: chat,
    wait: 'getStudentAppDetails',
    begin: (app) => app.tap('学员信息'),
  },
  'a call': {
    path: CHAT,
    options: chat,
    wait: 'createSessionRoom',
    async begin(app) {
      await chooseChatAction(app, '语音')
      await app.answerModal('是否继续发起语音通话？', '继续')
    },
  },
  "an enrolment's link": {
    path: DESK,
    wait: 'QrCodeMap',
    async begin(app) {
      await chooseTab(app, ENROLLING)
      await startShare(app, undefined, 'APP招生链接（应用宝）')
    },
  },
  'the payment of a consultation': {
    path: '/pages/index/consultation/index',
    wait: 'payConsultingRecord',
    async begin(app) {
      await app.tap('咨询医生 ￥30')
      // The patient has to be selected before the tap, or no payment would be requested and the
      // wait for it would run out.
      await expect(app.page.getByRole('radio', { name: '李秀英' })).toBeChecked()
      await app.tap('咨询')
    },
  },
  'the payment of an order': {
    path: '/pages/mine/myOrders/detail',
    options: { as: 'customer', query: { id: OrderId.unpaid } },
    wait: 'payOrder',
    begin: (app) => app.tap('支付订单'),
  },
  "a live's card": {
    path: '/pages/live/files/liveCenter/index',
    wait: 'getLiveStreamingApp',
    async begin(app) {
      await app.button('分享').first().click()
      await app.tap('微信')
      await app.chooseAction('小程序直播链接')
    },
  },
  "a product link's card": {
    path: '/pages/salesManage/productLink/components/packageDetails',
    wait: 'sharePackage',
    async begin(app) {
      await app.tap('点击分享')
      await app.tap('微信')
    },
  },
  'a recharge by Alipay': {
    path: '/pages/redpacketRecharge/index',
    wait: 'rechargePacketMch',
    async begin(app) {
      await app.page.getByRole('radio', { name: '￥1000', exact: true }).click()
      await app.sees('￥994.00')
      await app.tap('充值')
      await app.tap('支付宝支付')
    },
  },
  'the prescription writer': {
    path: '/pages/mine/subPackages/healthConsultation/index',
    wait: 'createdRecipe',
    async begin(app) {
      await app.page.getByRole('tab', { name: '用药信息' }).click()
      await app.tap('去开方')
    },
  },
}

/**
 * Reads the visible text of the whole document, so a sheet or a toast counts even when the route
 * has not changed.
 */
const shownText = (app: App) => app.page.evaluate(() => document.body.innerText)

// Rows without options take the sample of their page, which is listed without the leading slash. A
// page that has no sample either opens with nothing set.
for (const [name, { path, options = pageSamples[path.slice(1)] ?? {}, wait, begin }] of Object.entries(rows)) {
  test(`${name} does not open once the user has gone back`, async ({ app }) => {
    const { query = {}, storage, ...rest } = options
    // The push setting is put last, so that no storage of a row can override it. The row's query
    // is left out here, as it belongs to the page that the notification opens.
    await app.open(EMPTY_PAGE, { ...rest, storage: { ...storage, app_push_enabled: true } })
    await app.quiet()
    const before = await shownText(app)

    // A notification opens its page on top of the present one.
    await app.tapNotification({ extras: { targetPage: path, query: toQueryString(query) } })
    // Held only after the page has been called up and before the action starts, so that it is the
    // action's request that waits.
    const answer = holdNext({ name: wait })
    await begin(app)
    // Going back makes sense only once the request is under way. The count of one also rules out
    // that the page had sent the same request on its own.
    await expect.poll(() => requestsTo(wait)).toHaveLength(1)
    await app.back()
    await app.isAt(EMPTY_PAGE)

    answer()
    // Gives a late answer time to do its harm. Without this wait the checks could pass before the
    // app has reacted.
    await app.quiet()
    await app.isAt(EMPTY_PAGE)
    // The route alone would miss something that opens on top of the page, so the text is compared
    // with the one from the start.
    await expect.poll(() => shownText(app)).toBe(before)
  })
}

test('a form that another page covers while it is saved closes on return', async ({ app }) => {
  const list = '/pages/mine/subPackages/address/index'
  await app.open(list, { as: 'customer', storage: { app_push_enabled: true } })
  await app.button('编辑').first().click()
  await app.fill('街道地址', '文三路 9 号')
  // Holds the saving open while the notification's page covers the form, so that the form has to
  // close from underneath.
  const answer = holdNext({ name: 'userAddress' })
  await app.tap('保存')
  await app.tapNotification({ extras: { targetPage: EMPTY_PAGE } })
  await app.isAt(EMPTY_PAGE)
  answer()
  await app.seesToast('保存成功')

  // One step back must reach the list, with the new address in it. If the form were still there,
  // this step would end on it.
  await app.back()
  await app.isAt(list)
  await app.sees(/文三路 9 号/)
})
