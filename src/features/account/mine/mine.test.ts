import { describe, expect, it } from 'vitest'
import { COMMON_MENU, STAFF_MENU, type MineMenuEntry } from './menus'
import { accountRoles, avatarTarget, channelFacts, infoAreaTarget, type Visitor } from './profile'
import { computeMenuVisibility, type MenuViewer } from './visibility'

const customer: MenuViewer = { signedIn: true, ios: false, hasWechatId: true, hasPendingRedPackets: false, roles: [] }

const namesFor = (menu: MineMenuEntry[], viewer: Partial<MenuViewer>) =>
  computeMenuVisibility(menu, { ...customer, ...viewer }).map((entry) => entry.name)

describe('the menus', () => {
  const FOR_ALL = '隐私政策 用户协议 应用设置 关于我们 邀请机构 邀请门店'
  const OWN = '收货地址 我的收藏 优惠券'
  const noWechatOnIos = { ios: true, hasWechatId: false }

  it.each<[Partial<MenuViewer>, string]>([
    [{ signedIn: false, hasWechatId: false }, '在线客服'],
    [{ signedIn: false, ...noWechatOnIos, roles: ['manager'] }, ''],
    [{ hasWechatId: false }, `${OWN} 我的投诉 在线客服 直播列表`],
    [{ hasPendingRedPackets: true }, `${OWN} 我的投诉 在线客服 红包记录 直播列表`],
    [{ hasPendingRedPackets: true, ios: true }, `${OWN} 我的投诉 在线客服 直播列表`],
    [{ ...noWechatOnIos, roles: ['shop'] }, OWN],
    [{ ...noWechatOnIos, roles: ['customer_service'] }, `${OWN} 直播列表`],
  ])('show %j the common tools %j', (viewer, names) => {
    expect(namesFor(COMMON_MENU, viewer).join(' ')).toBe(`${names} ${FOR_ALL}`.trim())
  })

  it.each([
    ['doctor', '系统切换'],
    ['admin', '系统切换 数据看板 建档管理'],
    [
      'customer_service',
      '栏目 学员列表 学员审核 销售管理 直播中心 APP下载 系统切换 红包提现小程序 核销 自提订单 核销记录',
    ],
    [
      'shop',
      '栏目 学员列表 学员审核 直播中心 APP下载 系统切换 红包提现小程序 数据看板 核销 自提订单 核销记录 提货核销',
    ],
  ])('show a %s the staff tools %j', (role, names) => {
    expect(namesFor(STAFF_MENU, { roles: [role] }).join(' ')).toBe(names)
  })
})

describe('the header', () => {
  const LOGIN = '/pages/login/index'
  const BIND = `${LOGIN}?act=bind-wx`
  const INFO = '/pages/mine/subPackages/myInfo/index?scope=consumer'
  const wechatUser = { union_id: 'u', head_img_url: 'me.png', wechat_user_id: 7 }

  it.each<[Partial<Visitor>, string, string]>([
    [{ hasToken: false }, LOGIN, LOGIN],
    [{}, INFO, BIND],
    [{ staffLogin: true }, BIND, BIND],
    [{ staffLogin: true, user: { wechat_user_id: '0' } }, BIND, ''],
    [{ staffLogin: true, user: wechatUser }, INFO, ''],
    [{ ios: true, user: wechatUser }, INFO, INFO],
    [{ ios: true, user: { wechat_user_id: 7 } }, INFO, ''],
  ])('leads %j to %j, and from the avatar to %j', (given, info, avatar) => {
    const visitor = { user: {}, hasToken: true, staffLogin: false, ios: false, ...given }
    expect([infoAreaTarget(visitor), avatarTarget(visitor)]).toEqual([info, avatar])
  })

  it('sorts roles, whatever form they come in', () => {
    expect(accountRoles(['tutor', 'customer_service', null, 'shop', 'shop'])).toEqual([
      'shop',
      'customer_service',
      'tutor',
    ])
    expect(accountRoles('shop')).toEqual(['shop'])
  })

  it.each([
    [{ team_name: ' ', address: '文三路' }, []],
    [{ role: 'store', address: '文三路' }, ['-', '门店', '文三路']],
    [{ team_name: '一部', role: 'agent', address: '文三路' }, ['一部', 'agent']],
  ])('describes the channel %j', (mall_info, values) => {
    expect(channelFacts({ mall_info }).map((fact) => fact.value)).toEqual(values)
  })
})
