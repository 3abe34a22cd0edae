/**
 * Holds the page paths for customers' orders and the pharmacy's.
 */
export const CUSTOMER_ORDER_PATH = '/pages/mine/myOrders/detail'
export const STORE_ORDER_PATH = '/pages/pharmacy/order/detail'
export const STORE_ORDERS_PATH = '/pages/pharmacy/order/index'
