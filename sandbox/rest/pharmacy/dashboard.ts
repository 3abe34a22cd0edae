/*
 * Turns viewing and reward figures into the dashboard, the overview, the funnel and the
 * spreadsheet exports. Each handler settles on groups and days, asks `figuresOf` for the totals
 * and reshapes them. For the screens the groups are column ids, which `chosenColumnIds` supplies
 * after checking that the user is staff; for the exports they are the ids of teams or of their
 * staff.
 */
import dayjs from 'dayjs'
import type { StatisticsPeriod } from '@/api/types/backOffice'
import { monthToDate } from '@/utils/date'
import { sameId } from '@/utils/loose'
import { forbidden, requireStaffOf } from '../../core/access'
import { refuse } from '../../core/answers'
import { on, type RestRequest } from '../../core/rest'
import { spreadsheet, XLSX_TYPE } from '../../media/spreadsheet'
import type { User } from '../../seed/account/users'
import { columnsOf } from '../../seed/courses/courses'
import { daysOf, figuresOf, SOURCES, type Audience } from '../../seed/pharmacy/figures'
import { staffOf, type Team } from '../../seed/pharmacy/teams'
import { studentsFor } from '../trainees/access'
import { teamsOf } from './teams'

/**
 * Traffic is derived from the number of views and not measured: 100 views count as 21.
 */
const GB_PER_VIEW = 0.21

/**
 * 1 of 3 gives `33.3%`. A whole of 0 gives `0%` instead of dividing by zero.
 */
const percent = (part: number, whole: number) => `${whole ? ((part / whole) * 100).toFixed(1) : 0}%`

/**
 * Ids are picked from the pharmacy's own columns, so a `column_id` from elsewhere yields an empty
 * list, and none at all yields every column. They are turned into numbers because the student
 * count compares them strictly.
 */
function chosenColumnIds({ pharmacy_id, column_id }: { pharmacy_id: unknown; column_id?: unknown }, staff: User) {
  requireStaffOf(staff, pharmacy_id)
  return columnsOf(pharmacy_id)
    .map(({ id }) => Number(id))
    .filter((id) => !column_id || sameId(id, column_id))
}

on('getDashboardTotalV2', ({ params, user }) => {
  const groups = chosenColumnIds(params, user)
  // Teams are not narrowed by the chosen column, so the manager and staff counts and the balance
  // are the same for each column.
  const teams = teamsOf(params.pharmacy_id, user)
  const { start, end } = monthToDate()
  const today = figuresOf({ groups, days: [end] })
  const yesterday = figuresOf({ groups, days: [dayjs().subtract(1, 'day').format('YYYY-MM-DD')] })
  const month = figuresOf({ groups, days: daysOf({ start_time: start, end_time: end }) })
  // Units differ between the fields: the balance is divided by 100, while the two consumed amounts
  // stay in fen. A team without an account adds 0 to the balance.
  return {
    marketing_manager_count: teams.length,
    customer_service_count: teams.flatMap(staffOf).length,
    student_count: studentsFor(user, params.pharmacy_id).filter((row) => groups.includes(Number(row.column_id))).length,
    available_balance: teams.reduce((sum, team) => sum + (team.account?.balance ?? 0), 0) / 100,
    today_consume_amount: today.spentFen,
    yesterday_consume_amount: yesterday.spentFen,
    today_consume_flow: today.watched * GB_PER_VIEW,
    yesterday_consume_flow: yesterday.watched * GB_PER_VIEW,
    month_consume_flow: month.watched * GB_PER_VIEW,
    available_flow: 8192,
    today_watch_count: today.watched,
    today_complete_watch_count: today.completed,
    today_redpacket_count: today.rewarded,
  }
})

on('getAnalysisOverviewV2', ({ params, user }) => {
  const { watched, completed, answered, correct, rewarded, spentFen } = figuresOf({
    groups: chosenColumnIds(params, user),
    days: daysOf(params),
  })
  // The reward total is converted from fen, so 1250 becomes 12.5.
  return {
    watch_count: watched,
    watch_complete_count: completed,
    watch_complete_rate: percent(completed, watched),
    answer_count: answered,
    answer_correct_count: correct,
    answer_correct_rate: percent(correct, answered),
    redpacket_get_count: rewarded,
    redpacket_get_price: spentFen / 100,
  }
})

/**
 * Each rate is the share of a step that reaches the next one: with 100 views, 80 completed and 40
 * answered, the view rate is `80.0%` and the completion rate `50.0%`.
 */
function funnelOf(audience: Audience, prefix = '') {
  const { watched, completed, answered, correct, rewarded } = figuresOf(audience)
  const funnel = {
    watch_count: watched,
    watch_conversion_rate: percent(completed, watched),
    complete_count: completed,
    complete_conversion_rate: percent(answered, completed),
    answer_count: answered,
    answer_conversion_rate: percent(correct, answered),
    answer_correct_count: correct,
    correct_conversion_rate: percent(rewarded, correct),
    redpacket_get_count: rewarded,
  }
  // The prefix keeps the fields of several funnels apart once they are merged into one flat
  // object.
  return Object.entries(funnel).map(([field, value]) => [prefix + field, value] as const)
}

on('getFunnelData', ({ params, user }) => {
  const audience = { groups: chosenColumnIds(params, user), days: daysOf(params) }
  const bySource = SOURCES.flatMap((source) => funnelOf({ ...audience, sources: [source] }, `${source}_`))
  // The unprefixed fields cover the audience without a source filter and are not summed up from
  // the sources.
  return Object.fromEntries([...funnelOf(audience), ...bySource])
})

/**
 * The numbers must follow the order of the headings, because the sheet matches them by position
 * alone.
 */
type Cells = (figures: ReturnType<typeof figuresOf>) => number[]

/** A row for each day and person. */
function exportOf(
  title: string,
  head: string[],
  peopleOf: (teams: Team[]) => { id: number; name: string }[],
  cells: Cells,
) {
  return ({ params, user, headers }: RestRequest<StatisticsPeriod>) => {
    // The headers just have to be present; their values are not compared with anything.
    if (!headers.pharmacyid || !headers.wxapp || !headers.platform) forbidden('缺少请求头')
    if (!params.start_time || !params.end_time) refuse('缺少日期范围')
    const people = peopleOf(teamsOf(params.pharmacy_id, user))
    // Rows are grouped by day: 7 days and 3 people give 21 rows, the first 3 for the first day.
    // People without any views get a row too.
    const rows = daysOf(params).flatMap((day) =>
      people.map(({ id, name }) => [day, name, ...cells(figuresOf({ days: [day], groups: [id] }))]),
    )
    // The date heading is added here, so a caller's `head` starts with the person's column.
    return new Response(spreadsheet(title, [['日期', ...head], ...rows]), { headers: { 'content-type': XLSX_TYPE } })
  }
}

const WATCHING = ['观看人次', '完播人次', '答题人次', '正确人次']
const watching: Cells = ({ watched, completed, answered, correct }) => [watched, completed, answered, correct]

on(
  'getDealerStatisticsListEport',
  exportOf('经销商统计', ['经销商', ...WATCHING], (teams) => teams, watching),
)

on(
  'getCustomerServiceDataEport',
  exportOf('客服统计', ['客服', ...WATCHING], (teams) => teams.flatMap(staffOf), watching),
)

// Uses its own cells, because this sheet shows the amount in yuan and the figures hold fen.
on(
  'getWithdrawRecordsEport',
  exportOf(
    '红包记录',
    ['经销商', '红包个数', '红包金额(元)'],
    (teams) => teams,
    ({ rewarded, spentFen }) => [rewarded, spentFen / 100],
  ),
)
