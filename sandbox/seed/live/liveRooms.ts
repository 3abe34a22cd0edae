import type { LiveManager, LiveRoomInfo, LiveStatus } from '@/api/types/live'
import { sameId } from '@/utils/loose'
import { notFound } from '../../core/answers'
import { defineState, defineTable } from '../../core/state'
import { picture } from '../../media/pictures'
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
}

/** What the server knows of one user in one room. */
export interface LiveViewer {
  watch_time: number
  is_black: boolean
  is_talk_black: boolean
  /** When the latest of these two began. */
  banned_at?: string
  sharer_id?: string
  checked_in?: boolean
}

/** Entity ids. */
export const LiveId = { live: 501, draft: 502, ended: 503 } as const
export const LiveBindId = { live: 9501, draft: 9502, ended: 9503 } as const

const seeds = [
  { status: 'live', title: '冬季血压管理：药师在线答疑', startedMinutesAgo: 25, counters: [321, 12, 4567] },
  { status: 'draft', title: '糖尿病人的一日三餐怎么吃', startedMinutesAgo: -90, counters: [18, 3, 206] },
  { status: 'ended', title: '家庭小药箱整理指南', startedMinutesAgo: 26 * 60, counters: [1286, 0, 9820] },
] as const

export const liveRooms = defineTable(() =>
  seeds.map(({ status, title, startedMinutesAgo, counters: [view_count, online_count, heat] }): LiveRoom => {
    const id = LiveId[status]
    return {
      id,
      bind_id: LiveBindId[status],
      room_id: `live-room-${id}`,
      status,
      title,
      play_url: status === 'live' ? streamUrl(id) : '',
      avatar: picture('avatar', '林静'),
      cover: picture('cover', title),
      phone_mask: '139****0008',
      start_time: beijingClock(startedMinutesAgo),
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

const viewers = defineState(() => new Map<string, LiveViewer>())

export function liveViewerOf(liveId: unknown, userId: number): LiveViewer {
  const key = `${liveRoomOf(liveId).id}:${userId}`
  const viewer = viewers().get(key) ?? { watch_time: 0, is_black: false, is_talk_black: false }
  viewers().set(key, viewer)
  return viewer
}
