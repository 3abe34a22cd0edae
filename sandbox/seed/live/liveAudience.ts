/*
 * Keeps the live rooms' audience, their like counts and pinned comments, and the check on who may
 * manage a room. One audience list serves every room, while boards are kept by room. Both
 * functions resolve the room through `liveRoomOf` first, so an unknown room is answered before
 * anything else is looked at.
 */
import type { LivePinnedComment } from '@/api/types/liveAudience'
import { isListedManager } from '@/utils/liveRoom'
import { maskPhone } from '@/utils/phone'
import { forbidden } from '../../core/access'
import { defineState } from '../../core/state'
import { picture } from '../../media/pictures'
import { liveRoomOf } from './liveRooms'
import { minutesAgo } from '../time'
import { userOf, type User } from '../account/users'

export const BANNED_WORD = '加微信'

/**
 * Must keep four digits, since the guest's id ends the phone number: 1370571 and 1001 make 11
 * digits.
 */
const FIRST_GUEST_ID = 1001
const GUESTS = `桂花飘香 老周爱下棋 平安是福 知足常乐 西湖晨练人 张阿姨 夕阳红 海阔天空 兰花草 老马识途 静水流深
  刘大姐 春暖花开 太极老陈 云淡风轻 幸福一家人 孙师傅 荷塘月色 岁月静好 钱塘潮 吴老师 金色年华 顺其自然 龙井茶香
  郑伯伯 福满堂 梅花三弄 清风徐来 何奶奶 松鹤延年 一帆风顺 运河人家 沈会计 开心每一天 竹林听雨 老船长 秋水长天
  胡大哥 花好月圆 健康是福 小满妈妈 宁静致远`.split(/\s+/)

/** Who is in every room: three accounts, then a crowd that has none. */
export const liveAudience = defineState(() => {
  const crowd = GUESTS.map((nick_name, index) => {
    const id = FIRST_GUEST_ID + index
    const [phone, head_img_url] = [`1370571${id}`, picture('avatar', nick_name)]
    return { id, nick_name, phone, head_img_url, union_id: `union-${id}` }
  })
  // Accounts come first and entry times step back half a minute per place, so the list runs from
  // the latest arrival to the earliest.
  return [userOf('customer'), userOf('newcomer'), userOf('wechatOnly'), ...crowd].map((person, index) => ({
    id: person.id,
    union_id: person.union_id,
    nickname: person.nick_name,
    avatar: person.head_img_url,
    phone: person.phone && maskPhone(person.phone),
    recent_enter_time: minutesAgo(index / 2),
  }))
})

interface LiveBoard {
  likes: number
  pinned?: LivePinnedComment
}

const boards = defineState(() => new Map<number, LiveBoard>())

/** A room's likes and its pinned comment. */
export function liveBoardOf(liveId: unknown) {
  const { id } = liveRoomOf(liveId)
  const board = boards().get(id) ?? { likes: 0 }
  // Stores a new board at once, so that likes added to the returned object last.
  boards().set(id, board)
  return board
}

/** Answers 403 to anybody but the room's managers and the administrators. */
export function managedRoomOf(liveId: unknown, user: User) {
  const room = liveRoomOf(liveId)
  // Only roles held at the room's own pharmacy count.
  const isAdmin = user.rolesByPharmacy[room.pharmacy_id]?.some((role) => role.includes('admin'))
  return isAdmin || isListedManager(user.phone, room.live_managers) ? room : forbidden('无管理权限')
}
