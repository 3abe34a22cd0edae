/*
 * Lets the managers of a live room see its audience, ban or mute members and remove other
 * managers. Requests first pass through managedRoomOf, which yields the room for the given user.
 * Bans are flags on the viewer record kept per room and member, and changes to bans or managers
 * are also posted to the room as notices. The lists share one search by nickname or phone and one
 * paging shape.
 */
import type { PageParams } from '@/api/types/common'
import type { LiveBan } from '@/api/types/liveAudience'
import { sameId } from '@/utils/loose'
import { notFound, pageOf } from '../../core/answers'
import { on, type RestRequest } from '../../core/rest'
import { matches } from '../../core/search'
import { picture } from '../../media/pictures'
import { liveAudience, managedRoomOf } from '../../seed/live/liveAudience'
import { liveRooms, liveViewerOf } from '../../seed/live/liveRooms'
import { now } from '../../seed/time'
import { postLiveNotice } from './liveControls'

/**
 * Ties each kind of ban to the viewer flag that stores it and to the notices sent when it is
 * imposed or lifted. A new kind needs all three.
 */
const BANS = {
  black: { flag: 'is_black', imposed: 'add_black_user', lifted: 'remove_black_user' },
  talk: { flag: 'is_talk_black', imposed: 'add_mute_user', lifted: 'remove_mute_user' },
} as const

const search = <Row extends { nickname?: string; phone?: string }>(rows: Row[], keyword?: string) =>
  rows.filter(({ nickname, phone }) => matches(keyword, nickname, phone))

/**
 * The total counts the rows before paging: 45 matches in pages of 20 still report 45.
 */
const listPage = <Row>(rows: Row[], paging: Record<keyof PageParams, unknown>) => ({
  list: pageOf(rows, paging),
  total: rows.length,
})

on('liveStreamingRoomUsers', ({ params, user }) => {
  const { id } = managedRoomOf(params.live_id, user)
  // Blacklisted members disappear from this list, while muted ones stay.
  const present = liveAudience().filter((member) => !liveViewerOf(id, member.id).is_black)
  return listPage(search(present, params.nickname), params)
})

on('liveStreamingBlackCheck', ({ params, user }) => {
  const { id } = managedRoomOf(params.id, user)
  return search(liveAudience(), params.nickname).flatMap((member) => {
    const viewer = liveViewerOf(id, member.id)
    // Returning an empty array makes flatMap drop members who do not carry the requested flag.
    return viewer[BANS[params.type].flag] ? [{ ...member, black_time: viewer.banned_at }] : []
  })
})

/**
 * Serves both imposing and lifting, so the two requests cannot drift apart in how they find the
 * member or which flag they touch.
 */
function setBan({ params, user }: RestRequest<LiveBan>, imposed: boolean) {
  const { id } = managedRoomOf(params.id, user)
  const member = liveAudience().find(({ union_id }) => union_id === params.union_id) ?? notFound('用户不存在')
  const ban = BANS[params.type]
  const viewer = liveViewerOf(id, member.id)
  viewer[ban.flag] = imposed
  // Lifting leaves banned_at alone; the ban list reads it only while the flag is set.
  if (imposed) viewer.banned_at = now()
  postLiveNotice(id, imposed ? ban.imposed : ban.lifted, { union_id: member.union_id, nickname: member.nickname })
}

on('liveStreamingBlackOp', (request) => setBan(request, true))
on('liveStreamingBlackOpPut', (request) => setBan(request, false))

on('liveStreamingLiveManagers', ({ params, user }) => {
  // The name is moved to nickname because search looks at that field; a missing name becomes an
  // empty string.
  const managers = managedRoomOf(params.live_id, user).live_managers.map(({ name = '', ...manager }) => ({
    ...manager,
    nickname: name,
    avatar: picture('avatar', name),
  }))
  return listPage(search(managers, params.nickname), params)
})

on('deleteLiveStreamingLiveManager', ({ params, all, user }) => {
  // The request names the room by room_id, whereas managedRoomOf takes the row's id, so the row is
  // looked up first.
  const named = liveRooms().rows.find(({ room_id }) => all('room_id').includes(room_id))
  const room = managedRoomOf(named?.id, user)
  const manager = room.live_managers.find(({ id }) => sameId(id, params.id)) ?? notFound('管理员不存在')
  // Builds a new array and compares by identity, so just the manager found above goes.
  room.live_managers = room.live_managers.filter((other) => other !== manager)
  postLiveNotice(room.id, 'remove_live_manager', { name: manager.name, phone: manager.phone })
})
