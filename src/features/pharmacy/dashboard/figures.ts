/*
 * Turns the server's answers into labelled texts for the dashboard, and a date range into the
 * period that requests send. Tables pair a label with a field name, and `figuresOf` asks a given
 * function for the text of each field. The panel, the overview and the funnel therefore share one
 * path and differ in how they format a value and in what they show before an answer. No state is
 * kept here.
 */
import type { Figures } from '@/api/types/backOffice'
import type { Figure } from '@/components/FigureGrid.vue'
import { dayBounds, toISO8601, type DateRange } from '@/utils/date'
import { asNumber, asText } from '@/utils/loose'
import { formatYuanAmount } from '@/utils/money'

type Value = Figures[string]
type Row = [label: string, field: string]

/** At most two decimals; a text that is no number stays as it came. */
export function numberText(value: Value) {
  // A missing or blank value ends as "0", since `Number('')` is 0. "12.50" loses its last zero
  // through the outer `Number`, while "71%" is not a number and is returned unchanged.
  const text = asText(value).trim()
  return Number.isNaN(Number(text)) ? text : String(Number(formatYuanAmount(Number(text))))
}

/**
 * Takes fen and keeps both decimals: 250 gives "2.50".
 */
const moneyText = (fen: Value) => formatYuanAmount(asNumber(fen) / 100)

/**
 * Covers whole days from the first to the last. Months work too: "2023-12" to "2024-02" runs from
 * 1 December 00:00:00 to 29 February 23:59:59.
 */
export function periodOf(range: DateRange) {
  const { start, end } = dayBounds(range)
  return { start_time: toISO8601(new Date(start)), end_time: toISO8601(new Date(end)) }
}

const figuresOf = (rows: Row[], textOf: (field: string) => string, unit?: string): Figure[] =>
  rows.map(([label, field]) => ({ label, value: textOf(field), unit }))

/** Every figure is "0" until the first answer. */
export function panelFigures(panel?: Figures) {
  const number = (field: string) => numberText(panel?.[field])
  // Needs its own test for `panel`, because `moneyText` would turn a missing amount into "0.00".
  const money = (field: string) => (panel ? moneyText(panel[field]) : '0')
  return {
    dealers: number('marketing_manager_count'),
    cards: figuresOf(
      [
        ['客服数量(个)', 'customer_service_count'],
        ['学员数量(个)', 'student_count'],
        ['可用余额(元)', 'available_balance'],
      ],
      number,
    ),
    spending: figuresOf(
      [
        ['今日消耗', 'today_consume_amount'],
        ['昨日消耗', 'yesterday_consume_amount'],
      ],
      money,
      '元',
    ),
    flow: figuresOf(
      [
        ['今日', 'today_consume_flow'],
        ['昨日', 'yesterday_consume_flow'],
        ['本月', 'month_consume_flow'],
        ['剩余流量', 'available_flow'],
      ],
      number,
    ),
    today: figuresOf(
      [
        ['平台今日看课人数', 'today_watch_count'],
        ['平台今日完课人数', 'today_complete_watch_count'],
        ['平台今日红包个数', 'today_redpacket_count'],
      ],
      number,
    ),
  }
}

const OVERVIEW: Row[] = [
  ['观看人次', 'watch_count'],
  ['完播人次', 'watch_complete_count'],
  ['完播率', 'watch_complete_rate'],
  ['答题人次', 'answer_count'],
  ['正确人次', 'answer_correct_count'],
  ['正确率', 'answer_correct_rate'],
  ['答题红包提现个数', 'redpacket_get_count'],
  ['答题红包金额(元)', 'redpacket_get_price'],
]

/** Empty until the first answer. */
export const overviewFigures = (overview?: Figures) =>
  figuresOf(OVERVIEW, (field) => (overview ? numberText(overview[field]) : ''))

/**
 * Field names without a source; `funnelFigures` puts the source in front, so "mp" reads
 * `mp_watch_count`.
 */
const FUNNEL: Row[] = [
  ['看课人次', 'watch_count'],
  ['看课转化', 'watch_conversion_rate'],
  ['完播人次', 'complete_count'],
  ['完播转化', 'complete_conversion_rate'],
  ['答题数', 'answer_count'],
  ['答题转化', 'answer_conversion_rate'],
  ['答对数', 'answer_correct_count'],
  ['答对转化', 'correct_conversion_rate'],
  ['提现红包个数', 'redpacket_get_count'],
]

/**
 * The empty id selects the fields without a prefix. The other ids in `TRAFFIC_SOURCES` are
 * themselves the prefixes, so they must match the server's field names.
 */
export const ALL_SOURCES = { id: '', name: '全部' }
export const TRAFFIC_SOURCES = [
  ALL_SOURCES,
  { id: 'h5', name: 'h5' },
  { id: 'mp', name: '小程序' },
  { id: 'app', name: 'app' },
]

/** Counts and, between them, the rates that lead from one to the next. */
export const funnelFigures = (funnel: Figures | undefined, source: string) =>
  figuresOf(FUNNEL, (field) => asText(funnel?.[source ? `${source}_${field}` : field] ?? 0))
