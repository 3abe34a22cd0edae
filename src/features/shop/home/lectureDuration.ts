import { asNumber } from '@/utils/loose'

/** 125 seconds as "02:05"; the minutes run on past an hour. */
export function lectureDuration(duration: unknown) {
  const seconds = Math.max(Math.floor(asNumber(duration)), 0)
  return [Math.floor(seconds / 60), seconds % 60].map((part) => String(part).padStart(2, '0')).join(':')
}
