/*
 * Reads the detail of a lottery into the texts, rules and grid that its page shows. The activity
 * may be nested in the detail or be the detail itself; its own fields go before those around it,
 * and defaults fill the main texts. Prizes are laid out elsewhere, from the whole detail.
 */
import { asList, asNumber, asRecord, firstText, isRecord, unwrapRecord, type LooseRecord } from '@/utils/loose'
import { firstPresent, firstSet, timeText } from './fields'
import { layOutPrizes } from './prizes'

export type LotteryActivity = ReturnType<typeof toLotteryActivity>

const DEFAULT_RULES = ['1. 每位用户默认拥有 3 次抽奖机会', '2. 奖品将在 24 小时内发放至账户', '3. 最终解释权归平台所有']
const DESCRIPTIONS = ['description', 'desc', 'remark', 'content']
const REMAINING = [
  'remaining',
  'remaining_times',
  'remain_count',
  'chance_count',
  'draw_times',
  'times_left',
  'left_times',
]

export const unwrapAnswer = (answer: object): LooseRecord =>
  unwrapRecord(asRecord('data' in answer ? answer.data : answer))

/** Undefined when a detail or a draw's answer does not say. */
export function remainingDrawsOf(record: LooseRecord) {
  // The first name that is present decides, even if its value is no number: then -1 comes out,
  // which means unknown, and later names are not tried. "2.9" gives 2.
  const remaining = asNumber(firstPresent(record, ...REMAINING), -1)
  return remaining >= 0 ? Math.floor(remaining) : undefined
}

function numberedRule(item: unknown, index: number) {
  const text = firstText(isRecord(item) ? firstSet(item, 'content', 'text', 'rule', 'desc') : item)
  // A line that brings its own number, such as "2、乙", stays as it is; "甲" in first place becomes
  // "1. 甲". Empty items give "" and are dropped by the caller, but still count towards the
  // numbers.
  return !text || /^\d+[.、]/.test(text) ? text : `${index + 1}. ${text}`
}

function ruleLinesOf(activity: LooseRecord, detail: LooseRecord) {
  const source = firstPresent(activity, 'rule', 'rules') ?? firstPresent(detail, 'rules', 'rule_list', 'activity_rules')
  if (asList(source).length) return asList(source).map(numberedRule).filter(Boolean)
  // A single text is split at its line breaks and gets no numbers, unlike a list.
  if (typeof source === 'string' && source.trim()) {
    return source
      .split(/[\r\n]+/)
      .map((line) => line.trim())
      .filter(Boolean)
  }
  // firstSet passes over empty values, so an empty description does not hide a remark. The default
  // rules come last.
  const description = firstText(firstSet(activity, ...DESCRIPTIONS) ?? firstSet(detail, ...DESCRIPTIONS))
  return description ? [description] : DEFAULT_RULES
}

export function toLotteryActivity(detail: LooseRecord) {
  const activity = isRecord(detail.activity) ? detail.activity : detail
  // The two lists of names differ because the outer record may name a thing differently, as with
  // activity_name. Where nothing is nested, both are looked up in the same record.
  const text = (own: string[], outer: string[]) => firstText(firstSet(activity, ...own) ?? firstSet(detail, ...outer))
  // A time that gives no text is dropped below together with its dash, so an end without a start
  // shows alone.
  const times = ['start_time', 'end_time'].map((field) => timeText(activity[field] ?? detail[field]))

  return {
    title: text(['name', 'title'], ['title', 'activity_name']) || '幸运九宫格',
    subtitle:
      text(['subtitle', 'sub_title'], ['subtitle', 'sub_title', 'summary', 'slogan']) || '观看直播即可参与，好运连连',
    badge: text(['badge', 'tag', 'category_name'], ['badge', 'tag']) || '直播间福利',
    period: times.filter(Boolean).join(' - '),
    rules: ruleLinesOf(activity, detail),
    grid: layOutPrizes(detail),
  }
}
