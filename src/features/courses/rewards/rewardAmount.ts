import { asNumber } from '@/utils/loose'
import { centsToYuan } from '@/utils/money'

/** 150 fen as "1.5" and 100 as "1": a reward shows no trailing zeros. */
export const rewardYuan = (fen: unknown) => String(centsToYuan(Math.trunc(asNumber(fen))))
