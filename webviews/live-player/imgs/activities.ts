/*
 * Gives each activity type its picture; the `Record` type makes a new type without one a compile
 * error.
 */
import type { ActivityType } from '../page/activityCards'
import coupon from './coupon.svg'
import lottery from './lottery.svg'
import red_packet from './redPacket.svg'

export const ACTIVITY_PICTURES: Record<ActivityType, string> = { red_packet, coupon, lottery }
