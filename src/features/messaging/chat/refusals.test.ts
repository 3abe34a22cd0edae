/*
 * Checks that the chat stops early when something is missing: a call without the ids it needs ends
 * in one toast and no request, and a failed choice of picture adds no line to the timeline.
 */
import { phone } from '@testing/phone'
import { expect, it } from 'vitest'
import { storage } from '@/platform/storage'
import { createParties } from './parties'
import { createSending, outletToPeer } from './sending'
import { createTimeline } from './timeline'
import { useCalling } from './useCalling'

const PEER = { channelId: 'im:peer', unionId: 'peer' }

// Each row gets one check further than the row above: no channel, then a channel without a
// unionId, then a full peer but a user without a phone_user_id.
it.each([
  [{}, '暂无法发起视频'],
  [{ channelId: 'im:' }, '缺少对方账号信息'],
  [PEER, '缺少当前用户ID'],
])('starts no call in the chat %j', async (query, reason) => {
  // Without an own uid, the second and third rows would already stop at the first row's reason.
  storage.set('wukong_im_uid', 'im:me')
  await useCalling(createParties(query))('video')
  expect([phone.toasts, phone.requests]).toEqual([[reason], []])
})

// The number is the count of modals: a cancelled choice stays silent, any other failure shows one.
it.each([
  ['chooseImage:fail cancel', 0],
  ['chooseImage:fail no permission', 1],
])('sends no picture after "%s"', async (errMsg, modals) => {
  Object.assign(uni, { chooseImage: ({ fail }: { fail(error: object): void }) => fail({ errMsg }) })
  const timeline = createTimeline()
  await createSending(outletToPeer(createParties(PEER)), timeline).sendPicture('album')
  expect([phone.modals.length, timeline.lines.value]).toEqual([modals, []])
})
