/*
 * Turns raw values of a trainee's record into display text, with a placeholder wherever a value is
 * missing.
 */
import type { StudentRecord } from '@/api/types/student'
import { formatTime } from '@/utils/date'
import { durationText } from '@/utils/duration'
import { firstText } from '@/utils/loose'

/** The first value that is not blank, else "-". */
export const orDash = (...values: unknown[]) => firstText(...values) || '-'

export const timeText = (time?: string) => orDash(formatTime(time, 4))

/** 3661 seconds as "1时1分1秒". */
export const watchTimeText = (seconds: unknown) => durationText(seconds, { hourUnit: '时', missing: '0秒' })

/**
 * The brackets stay even without data: no sharer and team "A" read "-(A)".
 */
export const serviceText = ({ sharer, team_name }: StudentRecord) => `${orDash(sharer)}(${orDash(team_name)})`
