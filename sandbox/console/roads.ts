/*
 * Builds the written walkthroughs of the app: lists of html steps, keyed by road, that say what to
 * tap and in which order. Links into the app come from `appLink`, given the origin, the role to
 * act as and, where needed, a page or a flag. The steps of a road build on one another: in Course
 * the newcomer enrols before opening the lesson, and in Live the bag is filled before the
 * broadcast starts. A step with no link carries on as a role met earlier in the same road.
 */
import { html } from 'hono/html'
import { LiveBindId, LiveId } from '../seed/live/liveRooms'
import { PharmacyId } from '../seed/pharmacy/pharmacies'
import { appLink } from './links'

/**
 * Start page for steps that go on through a menu entry, such as 直播列表 for the customer or 药店订单 for
 * the admin. The role comes from the link, so one path serves them both.
 */
const MINE = '/pages/mine/index'
/** Without `watch_only`, the manager of a live that has not begun is sent to the broadcasting page. */
const OWN_ROOM = `/pages/live/files/livePlayer/indexHybrid?live_id=${LiveBindId.draft}&watch_only=1`
/**
 * The room's address above takes `LiveBindId.draft` and this one `LiveId.draft`: keep each with
 * its own kind of id.
 */
const LOTTERIES = `/pages/live/files/marketingActivityList/index?pharmacy_id=${PharmacyId.live}&live_id=${LiveId.draft}`

/** The steps of each road, by its name. The journeys in tests/roads take these very steps: change both together. */
export function roads(origin: string) {
  // With the origin bound, a step passes just the link's text and its options. `shared: true`
  // stands in place of `to` where the step before had another role share something, so those links
  // depend on that step having been done.
  const link = appLink.bind(null, origin)
  return {
    'The customer': [
      html`${link('Buy a package', { as: 'customer' })}: 健康套餐 › 换季感冒常备套餐 › 立即购买 (twice) › 确认订单, and
      pay.`,
      html`${link('Buy in a live', { as: 'customer', to: MINE })}: 直播列表 › 冬季血压管理 › the product's card ›
      立即购买 (twice) › 提交订单 › 继续下单 › 立即支付.`,
      html`${link('Chat as 李秀英', { as: 'customer', to: '/pages/message/index' })} with 周小禾, and
      ${link('answer as 周小禾', { as: 'service', to: '/pages/message/index' })}.`,
    ],

    Course: [
      html`${link('Customer service', { as: 'service', to: MINE })}: 栏目 › 第 10 期 › 分享招生入口 › 微信 ›
      APP招生链接.`,
      html`${link('A newcomer opens the enrolment', { as: 'newcomer', shared: true })}: 报名课程 › 同意并报名, and back.`,
      html`Customer service: 分享 on 开营课 › 微信 › APP看课链接 › 确定.`,
      html`${link('The newcomer opens the lesson', { as: 'newcomer', shared: true })}: 开始观看, after 12 seconds
      前往答题, answer 静坐五分钟 and 遵医嘱继续服用 › 提交 › 立即提现.`,
      html`Customer service: 数据 on 开营课 has the lesson's figures; the newcomer is under 参与记录 › 答题正确.`,
      html`${link('Customer service finds the trainee', { as: 'service', to: MINE })}: 学员列表 › 更多 on 王建国 ›
      看课记录.`,
    ],

    Prescription: [
      html`${link('Customer service', { as: 'assistant', to: MINE })}: 学员列表 › 更多 on 李秀英 › 药品下单 › 选择 on
      血压管理季度套餐 › 下一步 (twice), answer 无 to 目前有哪些疾病或不适 › 分享客户 › 分享小程序.`,
      html`${link('The customer opens the card', { as: 'customer', shared: true })}: 确认以上信息, and allow the chat
      with the doctor.`,
      html`<a href="/web-chat/console" target="console">The doctor's console</a>: the newest chat › 开处方 › 处方信息,
        fill in 用法用量 and 医嘱 › 开方.`,
      html`The customer: 查看订单 in the chat › 支付订单.`,
      html`${link('The store', { as: 'admin', to: MINE })}: 药店订单 › the newest order › 确认订单 › 确认发货. Type
      SF1234567890 and click beside the field, which finds the courier › 确定.`,
      html`${link("The customer's orders", { as: 'customer', to: MINE })}: 待收货 › the newest order › 确认收货; then
      the tab 待评价 › the order › 去评价, give stars › 提交.`,
      html`${link('The sales desk', { as: 'assistant', to: MINE })}: 销售管理 › 更多 › the tab 已完成 › the task's state
      opens its log.`,
    ],

    Live: [
      html`${link('The manager prepares the room', { as: 'manager', to: OWN_ROOM })}: wait out 开播中… (15 seconds),
      then the orange bag › 上屏 on 足浴包. This comes first, since the broadcasting page has no shelf and leaving it
      ends the live.`,
      html`${link('The manager starts a lottery', { as: 'manager', to: LOTTERIES })}: 开启 › 确认开启. Then 我的 ›
      直播列表 › 糖尿病人的一日三餐怎么吃 › 立即开播, and allow the camera.`,
      html`${link('A customer', { as: 'customer', to: MINE })}: 直播列表 › that live › the product's card › 立即购买
      (twice), give a name and number › 提交订单 › 继续下单 › 立即支付. Note the 自提码.`,
      html`The customer goes back twice, to the room: 抽奖 › 立即抽奖 › 去领取 › 领取.`,
      html`${link('The store', { as: 'admin', to: MINE, phone: 'customer' })}, in the customer's window: 提货核销 ›
      通知提货 on the newest order › 核销确认, with the 自提码.`,
      html`The manager: ⋯ › 停播.`,
    ],
  }
}
