import { asNumber } from './loose'

/** Seconds as "1小时5分30秒", without the parts that are zero; a missing duration gives "". */
export function formatLessonDuration(duration: unknown) {
  const total = Math.floor(asNumber(duration, NaN))
  if (Number.isNaN(total)) return ''
  if (total <= 0) return '0秒'
  const part = (count: number, unit: string) => (count ? `${count}${unit}` : '')
  return part(Math.floor(total / 3600), '小时') + part(Math.floor(total / 60) % 60, '分') + part(total % 60, '秒')
}
