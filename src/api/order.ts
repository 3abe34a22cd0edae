import { entry } from './entry'

/** A customer's medicine orders, from placing to review. */
export const orderApi = {
  getOrder: entry({ method: 'get', url: '/api/v1/mp/user_order', requireAuth: true, loading: true }),

  getOrderDetail: entry({ method: 'get', url: '/api/v1/mp/user_order/:id', requireAuth: true }),

  getOrderDetailByCode: entry({ method: 'get', url: '/api/v1/mp/user/order/code/:code', requireAuth: true }),

  // Path not confirmed with the server yet.
  getOrderState: entry({ method: 'get', url: '/api/v1/mp/user_order/state/:id', requireAuth: true }),

  createOrder: entry({ method: 'post', url: '/api/v1/mp/user_order', requireAuth: true }),

  editOrder: entry({ method: 'put', url: '/api/v1/mp/user_order', requireAuth: true }),

  substitutudePutOrder: entry({ method: 'put', url: '/api/v1/mp/user_order', requireAuth: true }),

  userConfirmOrder: entry({ method: 'put', url: '/api/v1/mp/user_order', requireAuth: true }),

  c_confirmOrder: entry({ method: 'put', url: '/api/v1/mp/user_order/confirm/:id', requireAuth: true }),

  editOrderAddress: entry({ method: 'put', url: '/api/v1/mp/user/order/address/:id', requireAuth: true }),

  payOrder: entry({ method: 'post', url: '/api/v1/mp/user_order/pay/:id', requireAuth: true }),

  cancelOrder: entry({ method: 'put', url: '/api/v1/mp/user_order/cancel/:id', requireAuth: true }),

  delOrder: entry({ method: 'delete', url: '/api/v1/mp/user_order/:id', requireAuth: true }),

  getExpressDetail: entry({ method: 'get', url: '/api/v1/mp/manager/express/order/:order_id', requireAuth: true }),

  takeOverOrder: entry({ method: 'put', url: '/api/v1/mp/user_order/receive/:id', requireAuth: true }),

  evalOrder: entry({ method: 'put', url: '/api/v1/mp/user_order/comment/:id', requireAuth: true }),

  medicineComment: entry({ method: 'post', url: '/api/v1/mp/user_order/comment/:id', requireAuth: true }),
}
