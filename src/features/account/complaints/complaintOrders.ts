/*
 * Fetches the orders of one month for a complaint and turns a loosely filled row into the texts to
 * display.
 */
import type { ComplaintOrderRow } from '@/api/types/complaint'
import { apiRequest } from '@/common/request'
import { dayBounds, formatDate, toISO8601 } from '@/utils/date'
import { asList, asText, firstText } from '@/utils/loose'

/** `month` is such as "2025-03", in local time. */
export async function fetchOrdersOfMonth(month: string) {
  const { start, end } = dayBounds({ start: month, end: month })
  const range = { created_time_start: toISO8601(new Date(start)), created_time_end: toISO8601(new Date(end)) }
  const { data } = await apiRequest('getComplaintUserOrderList', range)
  // Empty rows go first, since the mapping reads `row.id` and would throw on null. A row without
  // an id takes its `order_id`.
  return asList(data)
    .filter(Boolean)
    .map((row): ComplaintOrderRow => ({ ...row, id: row.id ?? row.order_id }))
}

/**
 * Without a row, the placeholders appear. A price of "0.00" is a truthy text, so it is compared as
 * a number and passed over for the next field.
 */
export const describeOrder = (row: ComplaintOrderRow = {}) => ({
  avatar: firstText(row.avatar),
  seller: firstText(row.nick_name, row.name, row.merchant_name, '商家'),
  product: firstText(
    row.medicine?.title,
    row.product_desc,
    row.productDesc,
    row.product_name,
    row.medicine_name,
    '商品信息',
  ),
  price: asText([row.price, row.total_price, row.amount].find((price) => price && Number(price) !== 0)) || '0.00',
  date: formatDate(row.order_create_time || row.created_time || row.date, 'YYYY.MM.DD HH:mm'),
})
