/*
 * Turns an archive record into what its row shows: status, kind, payment, review time and buttons.
 * The functions are pure and keep no state, so a row follows from its record alone. The two action
 * functions share `offered`, which drops the buttons whose condition failed and keeps the order in
 * which they are written.
 */
import type { ArchiveRecord, ArchiveStatus } from '@/api/types/archive'
import { parseServerTime } from '@/utils/date'
import { asList, asNumber } from '@/utils/loose'
import { preciseCalc, type Yuan } from '@/utils/money'

/**
 * `satisfies` makes a status without a look a compile error, while `as const` keeps the exact
 * texts and tones as types.
 */
export const STATUS_LOOKS = {
  pending: { text: '未审核', tone: 'warning' },
  approved: { text: '已审核', tone: 'success' },
  rejected: { text: '不通过', tone: 'danger' },
  draft: { text: '草稿', tone: 'neutral' },
} as const satisfies Record<ArchiveStatus, object>

const BEIJING_OFFSET_MS = 8 * 3_600_000

export const hasProducts = ({ quotes }: ArchiveRecord) => asList(quotes).length > 0

export function kindText(archive: ArchiveRecord) {
  // Products are checked first, so an archive without them is never called a custom or ordinary
  // package, whatever `custom_quote_set` says.
  if (!hasProducts(archive)) return '无产品建档'
  return archive.custom_quote_set ? '自定义套餐' : '普通套餐'
}

/** What is paid when, as labels with their amounts. */
export function paymentParts({ pay_method, price = 0, deposit = 0 }: ArchiveRecord): [label: string, amount: Yuan][] {
  const rest = preciseCalc(asNumber(price), asNumber(deposit), '-')
  switch (pay_method) {
    case 'cod':
      return [['货到付款', price]]
    case 'online':
      return [['全额预付', price]]
    case 'deposit':
    case 'intention_deposit':
      return [
        [pay_method === 'deposit' ? '预付金' : '意向金', deposit],
        [' + 货到付款', rest],
      ]
    default:
      return []
  }
}

/** "2025.03.02 04.30.05", in Beijing time wherever the phone is. */
export function reviewTimeText({ review_time }: ArchiveRecord) {
  const time = parseServerTime(review_time, { zone: 'beijing' })
  if (time === undefined) return ''
  // `toISOString` prints UTC, so the time is moved 8 hours ahead first: 20:30:05Z on 1 March
  // becomes 04:30:05 on 2 March. The slice then cuts off the milliseconds and the "Z".
  return new Date(time + BEIJING_OFFSET_MS).toISOString().slice(0, 19).replace(/[-:]/g, '.').replace('T', ' ')
}

export interface RowAction {
  label: '下单' | '详情' | '修改' | '复制' | '删除' | '审核' | '再次审核'
  main?: boolean
  /** The button shows, but is disabled. */
  inert?: boolean
}

const offered = (...actions: (RowAction | false)[]) => actions.filter((action) => action !== false)
const isDeletable = ({ status }: ArchiveRecord) => status === 'rejected' || status === 'draft'

/**
 * A pending archive shows 下单 disabled, as does an approved one without products. An approved
 * archive loses 修改 once it has a `send_customer_time`; pending, rejected and draft ones keep it
 * regardless.
 */
export function staffActions(archive: ArchiveRecord) {
  const approved = archive.status === 'approved'
  const pending = archive.status === 'pending'
  const orderable = approved && hasProducts(archive)
  return offered(
    (approved || pending) && { label: '下单', main: orderable, inert: !orderable },
    approved && { label: '详情' },
    (pending || isDeletable(archive) || !archive.send_customer_time) && { label: '修改' },
    (approved || pending) && { label: '复制' },
    isDeletable(archive) && { label: '删除' },
  )
}

export function doctorActions(archive: ArchiveRecord) {
  const { status } = archive
  return offered(
    status === 'pending' && { label: '审核', main: true },
    status === 'rejected' && { label: '再次审核', main: true },
    (status === 'approved' || status === 'draft') && { label: '详情' },
    isDeletable(archive) && { label: '删除' },
  )
}
