/*
 * Turns an answer of unknown shape into display rows for marketing activities. The answer is
 * searched for a list, its records are mapped one by one, and rows that end up without an id are
 * dropped. Type and status are lowercased before they are looked up.
 */
import { asRecord, asText, firstText, isRecord, type LooseRecord } from '@/utils/loose'
import { timeText } from './fields'

export type MarketingActivityRow = ReturnType<typeof toActivity>

const KINDS = { nine_grid: '九宫格抽奖', lottery: '九宫格抽奖', lucky_draw: '幸运抽奖', draw: '抽奖活动' }

const STATES = [
  { label: '未开始', tone: 'blue', startable: true, statuses: ['not_started', 'pending', 'draft'] },
  {
    label: '进行中',
    tone: 'success',
    startable: true,
    statuses: ['ongoing', 'active', 'enabled', 'running', 'in_progress'],
  },
  { label: '已结束', tone: 'neutral', startable: false, statuses: ['ended'] },
  { label: '已失效', tone: 'danger', startable: false, statuses: ['invalid', 'closed', 'disabled'] },
] as const

function toActivity(row: LooseRecord) {
  const [type, status] = [firstText(row.type).toLowerCase(), firstText(row.status).toLowerCase()]
  const lotteryKind = asText(asRecord(KINDS)[type])
  // A status outside the table is shown as its own text in a warning tone and is not startable, so
  // useActivityStart turns it down.
  const state = STATES.find(({ statuses }) => statuses.some((known) => known === status))
  return {
    id: firstText(row.id),
    name: asText(row.name) || '未命名活动',
    rule: asText(row.rule),
    kind: lotteryKind || type || '营销活动',
    isLottery: lotteryKind !== '',
    state: state ?? { label: status || '未知状态', tone: 'warning' as const, startable: false },
    start: timeText(row.start_time, 4) || '—',
    end: timeText(row.end_time, 4) || '—',
  }
}

export function toMarketingActivities(data: unknown) {
  // The first array wins even when it is empty: { data: [], list: [x] } gives no rows.
  const rows: unknown[] = [data, asRecord(data).data, asRecord(data).list].find(Array.isArray) ?? []
  return rows
    .filter(isRecord)
    .map(toActivity)
    .filter(({ id }) => id)
}
