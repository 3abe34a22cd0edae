/*
 * Seeds the live rooms and keeps what is known of each user in each of them. The short `seeds`
 * entries are joined by their key with the ids and statuses, then filled up with the fields that
 * all rooms share. `liveRoomOf` is the way to a room from either kind of id, and `liveViewerOf`
 * uses it so that both ids lead to the same viewer record. Changes to rows and viewer records are
 * made on the stored objects.
 */
import type { LiveManager, LiveRoomInfo, LiveStatus } from '@/api/types/live'
import { sameId } from '@/utils/loose'
import { notFound } from '../../core/answers'
import { oneOf, startingWith } from '../../core/controls'
import { defineState, defineTable } from '../../core/state'
import { picture } from '../../media/pictures'
import { motif } from '../../media/shopDrawings'
import { streamUrl } from '../../media/streams'
import { PharmacyId } from '../pharmacy/pharmacies'
import { beijingClock } from '../time'
import { accounts } from '../account/users'

export interface LiveRoom extends LiveRoomInfo {
  id: number
  /** The id that links carry. */
  bind_id: number
  room_id: string
  status: LiveStatus
  title: string
  live_managers: LiveManager[]
  pharmacy_id: number
  view_count: number
  online_count: number
  heat: number
  desc: string
  /** The lists in which customers find it: "public", "private" or both. */
  categories: string[]
}

/** What the server knows of one user in one room. */
export interface LiveViewer {
  /**
   * This group starts at zero and false for a user whom the room has not met yet.
   */
  watch_time: number
  is_black: boolean
  is_talk_black: boolean
  /** When the latest of these two began. */
  banned_at?: string
  sharer_id?: string
  checked_in?: boolean
}

/** Entity ids. `festive` runs with a red packet, a coupon and a lottery; like `unbound`, it is in no customer's list. */
export const LiveId = { live: 501, draft: 502, ended: 503, unbound: 504, festive: 505 } as const
/**
 * These ids must never meet those of `LiveId`, because `liveRoomOf` tries both on the same value
 * and takes the first room that fits.
 */
export const LiveBindId = { live: 9501, draft: 9502, ended: 9503, unbound: 9504, festive: 9505 } as const

/**
 * A negative `startedMinutesAgo` lies ahead: -90 is a start in an hour and a half.
 */
const seeds = [
  {
    key: 'live',
    title: '冬季血压管理：药师在线答疑',
    look: ['HeartPulse', 205, '稳住血压'],
    desc: '天冷血压易波动，药师教您怎么量、怎么吃药',
    startedMinutesAgo: 25,
    counters: [60, 12, 4567],
    categories: ['public', 'private'],
  },
  {
    key: 'draft',
    title: '糖尿病人的一日三餐怎么吃',
    look: ['Salad', 145, '科学控糖'],
    desc: '',
    startedMinutesAgo: -90,
    counters: [18, 3, 206],
    categories: ['public'],
  },
  {
    key: 'ended',
    title: '家庭小药箱整理指南',
    look: ['BriefcaseMedical', 180, '家庭药箱'],
    desc: '常备药怎么选，过期药怎么处理',
    startedMinutesAgo: 26 * 60,
    counters: [60, 0, 2045],
    categories: ['private'],
  },
  {
    key: 'unbound',
    title: '骨质疏松的预防与补钙',
    look: ['Bone', 28, '强健骨骼'],
    desc: '哪些人需要补钙，钙片和维生素 D 怎么搭配',
    startedMinutesAgo: -48 * 60,
    counters: [0, 0, 0],
    categories: ['public'],
  },
  {
    key: 'festive',
    title: '会员日福利专场',
    look: ['Gift', 352, '会员福利'],
    desc: '红包、优惠券和抽奖，边听课边领',
    startedMinutesAgo: 40,
    counters: [562, 87, 7310],
    categories: ['private'],
  },
] as const

/**
 * Separate from the keys because two of them are no status: `unbound` is a draft and `festive` is
 * live.
 */
const STATUSES = { live: 'live', draft: 'draft', ended: 'ended', unbound: 'draft', festive: 'live' } as const

export const liveRooms = defineTable(() =>
  seeds.map(({ key, title, look: [glyph, hue, words], desc, startedMinutesAgo, counters, categories }): LiveRoom => {
    const id = LiveId[key]
    const status = STATUSES[key]
    // The order in `counters` matters: views, people online, heat.
    const [view_count, online_count, heat] = counters
    // The start time is rounded down to ten minutes by replacing its last digit of the minutes and
    // the seconds, so 19:47:32 becomes 19:40:00. Only a room that is live gets a `play_url`.
    return {
      id,
      bind_id: LiveBindId[key],
      room_id: `live-room-${id}`,
      status,
      title,
      desc,
      categories: [...categories],
      column_id: 1,
      play_url: status === 'live' ? streamUrl(id) : '',
      avatar: picture('avatar', '林静'),
      cover: picture('cover', motif(glyph, hue, words)),
      phone_mask: '139****0008',
      // Lives are announced for a round time.
      start_time: beijingClock(startedMinutesAgo).replace(/\d:\d\d$/, '0:00'),
      view_count,
      online_count,
      heat,
      pharmacy_id: PharmacyId.live,
      order_pharmacy_id: PharmacyId.order,
      period_id: 31,
      live_managers: [{ id: 1, name: accounts.manager.name, phone: accounts.manager.phone }],
      streamer: {
        name: '林静',
        professional_title: '执业药师',
        unit: '杭州栖禾大药房连锁有限公司',
        certificate_number: '330120180026718',
      },
    }
  }),
)

/** By its entity id or its bind id; answers 404 when there is no such room. */
export const liveRoomOf = (id: unknown) =>
  liveRooms().rows.find((room) => sameId(room.id, id) || sameId(room.bind_id, id)) ?? notFound('直播不存在')

/**
 * Offers every room as an id with its title, led by `first`, which is the running live unless the
 * caller names another.
 */
export const aLive = (first: number = LiveId.live) =>
  oneOf('Live', () =>
    startingWith(
      first,
      liveRooms().rows.map(({ id, title }) => [id, title]),
    ),
  )

/**
 * The `.invalid` domain is reserved and never resolves, so nothing can be pushed to this address.
 */
export const pushUrlOf = ({ id }: LiveRoom) => `rtmp://push.qihe.invalid/live/${id}`

const viewers = defineState(() => new Map<string, LiveViewer>())

export function liveViewerOf(liveId: unknown, userId: number): LiveViewer {
  // Built from the entity id, so 501 and 9501 give the same key for one user.
  const key = `${liveRoomOf(liveId).id}:${userId}`
  const viewer = viewers().get(key) ?? { watch_time: 0, is_black: false, is_talk_black: false }
  // A first visit is stored right away; otherwise a caller's change to the returned record would
  // be lost.
  viewers().set(key, viewer)
  return viewer
}
