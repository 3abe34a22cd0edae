import { asNumber } from '@/utils/loose'

/** 3725 seconds as "1时2分5秒" and 120 as "2分0秒"; "--" without a length. */
export function scienceLength(duration: unknown) {
  const total = asNumber(duration)
  if (total <= 0) return '--'
  const hours = Math.floor(total / 3600)
  return `${hours ? `${hours}时` : ''}${Math.floor(total / 60) % 60}分${Math.floor(total % 60)}秒`
}
