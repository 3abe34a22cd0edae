import type { StudentRecord } from '@/api/types/student'
import { formatTime } from '@/utils/date'
import { durationText } from '@/utils/duration'
import { asNumber, firstText } from '@/utils/loose'
import { formatYuanAmount } from '@/utils/money'

/** The first value that is not blank, else "-". */
export const orDash = (...values: unknown[]) => firstText(...values) || '-'

export const timeText = (time?: string) => orDash(formatTime(time, 4))

/** 3661 seconds as "1时1分1秒". */
export const watchTimeText = (seconds: unknown) => durationText(seconds, { hourUnit: '时', missing: '0秒' })

/** A million fen as "10,000.00". */
export const rewardText = (fen: unknown) => formatYuanAmount(asNumber(fen) / 100).replace(/\B(?=(\d{3})+\.)/g, ',')

export const serviceText = ({ sharer, team_name }: StudentRecord) => `${orDash(sharer)}(${orDash(team_name)})`
