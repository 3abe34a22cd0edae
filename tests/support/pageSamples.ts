import type { OpenOptions } from './App'

/**
 * How to open a page with something on it: the account, a query and storage that fit the seed data.
 * The sweep and the screenshots read this; a built page without a row is opened as the customer, with no query.
 */
export const pageSamples: Record<string, OpenOptions> = {
  'pages/mine/subPackages/address/index': { as: 'customer', query: { type: 'select' } },
  'pages/mine/subPackages/address/edit': { as: 'customer', query: { id: 1 } },
  'pages/index/jumper': { as: 'customer', query: { scene: 100002 } },
  'pages/index/gotoLoading': { storage: { clipboard_goto_pending: '/pages/staticResources/index/index' } },
  'pages/staticResources/index/index': { as: 'customer' },
  'pages/message/index': { as: 'customer' },
  'pages/customerService/index': { as: 'customer' },
  'pages/webView/index': { as: 'customer', query: { type: 'service' } },

  // Sign-in and accounts
  'pages/login/index': {},
  'pages/mine/subPackages/myInfo/index': { as: 'manager' },
  'pages/mine/subPackages/myInfo/accountList': { as: 'manager' },
  'pages/mine/subPackages/myInfo/addAccount': { as: 'manager' },
  'pages/mine/subPackages/myInfo/modifyPhone': { as: 'manager' },
  'pages/live/files/livePlayer/index': { as: 'customer', query: { live_id: 501 } },
  'pages/live/files/livePlayer/indexHybrid': { as: 'customer', query: { live_id: 9501, sharer_id: 5 } },

  // Orders
  'pages/order/payment': { as: 'customer', query: { qid: 5001, num: 2 } },
  'pages/order/delivery': { as: 'customer', query: { id: 106 } },
  'pages/mine/myOrders/index': { as: 'customer' },
  'pages/mine/myOrders/subOrder': { as: 'customer', storage: { orderListMode: 'civilian', switchOrderType: '0' } },
  'pages/mine/myOrders/detail': { as: 'customer', query: { id: 106 } },
  'pages/mine/myOrders/afterSaleDetail': { as: 'customer', query: { id: 111 } },
  'pages/mine/subPackages/myInfo/evaluate': { as: 'customer', query: { id: 105 } },
}
