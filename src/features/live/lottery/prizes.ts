import { asList, asNumber, asRecord, asText, firstText, sameId, type LooseRecord } from '@/utils/loose'
import { firstPresent, firstSet, isDenial, isPrizeId } from './fields'

export const PRIZE_PICTURES = {
  coupon: '/static/images/prize-coupon.svg',
  redPacket: '/static/images/prize-red-packet.svg',
  points: '/static/images/prize-points.svg',
  gift: '/static/images/prize-gift.svg',
}

export interface LotteryPrize {
  name: string
  icon: string
  id?: string
  isThanks?: boolean
}

/** Cells run row by row from 0 to 8. The one in the middle is the button, and has no prize. */
export type PrizeGrid = (LotteryPrize | undefined)[]

export const THANKS: LotteryPrize = { name: '谢谢参与', icon: '/static/images/prize-thanks.svg', isThanks: true }

/** The cell of each position. */
const CELLS = [0, 1, 2, 3, 5, 6, 7, 8]
const NAMELESS = '神秘奖品'

const SAMPLES: LotteryPrize[] = [
  { name: '888元红包', icon: PRIZE_PICTURES.redPacket },
  { name: '50元优惠券', icon: PRIZE_PICTURES.coupon },
  { name: '健康礼包', icon: PRIZE_PICTURES.gift },
  { name: '100积分', icon: PRIZE_PICTURES.points },
  { name: '免邮券', icon: PRIZE_PICTURES.coupon },
  { name: '神秘大礼', icon: PRIZE_PICTURES.redPacket },
  { name: '10元红包', icon: PRIZE_PICTURES.redPacket },
  THANKS,
]

function pictureOf(row: LooseRecord) {
  const given = firstSet(row, 'icon', 'image', 'cover', 'pic', 'prize_image')
  return firstText(given, asRecord(asList(given)[0]).url, PRIZE_PICTURES.gift)
}

function toPrize(row: LooseRecord, name: string): LotteryPrize {
  const id = firstPresent(row, 'prize_id', 'id')
  const isThanks = !isPrizeId(id) || name === THANKS.name || isDenial(row.is_win)
  return isThanks ? THANKS : { name, icon: pictureOf(row), id: asText(id) }
}

/** NaN for a row without one. */
const positionOf = ({ position }: LooseRecord) => (position === null || position === '' ? 0 : asNumber(position, NaN))

/** Prizes with a position take their cell first. The others, and then thanks, fill the free cells in order. */
export function layOutPrizes(detail: LooseRecord): PrizeGrid {
  const rows = asList(firstSet(detail, 'slots', 'prizes', 'prize_list', 'award_list', 'items', 'rewards'))
    .map(asRecord)
    .sort((a, b) => positionOf(a) - positionOf(b) || 0)
    .slice(0, CELLS.length)

  const grid: PrizeGrid = Array.from({ length: CELLS.length + 1 })
  const unplaced = rows.length ? [] : [...SAMPLES]
  for (const row of rows) {
    const prize = toPrize(row, firstText(firstSet(row, 'name', 'title', 'prize_name', 'award_name'), NAMELESS))
    const cell = CELLS[positionOf(row)]
    if (cell === undefined || grid[cell]) unplaced.push(prize)
    else grid[cell] = prize
  }
  for (const cell of CELLS) grid[cell] ??= unplaced.shift() ?? THANKS
  return grid
}

/** The prize to announce and the cell to stop on: that of the prize, else a "thanks" cell, else -1 for none. */
export function landingOf(answer: LooseRecord, grid: PrizeGrid) {
  const isWin = isPrizeId(answer.prize_id) && !isDenial(answer.is_win)
  const wonCell = isWin ? grid.findIndex((prize) => sameId(prize?.id, answer.prize_id)) : -1
  const name = firstText(answer.prize_name, grid[wonCell]?.name, isWin ? NAMELESS : THANKS.name)

  return { cell: wonCell >= 0 ? wonCell : grid.findIndex((prize) => prize?.isThanks), prize: toPrize(answer, name) }
}
