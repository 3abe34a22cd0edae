/*
 * Checks when an error's texts call for customer service, and how an agent's record is found and
 * turned into a chat target.
 */
import { expect, it } from 'vitest'
import { asksForContact, parseServiceContact } from './errorContact'

// Both words must stand in the same text: the last row has one in each and fails.
it.each([
  ['抱歉', '该课程已过期请联系客服', true],
  ['请联系您的客服', '', true],
  ['请联系我们', '客服不在线', false],
])('title %j with message %j asks for a contact: %s', (title, message, asks) => {
  expect(asksForContact(title, message)).toBe(asks)
})

const agent = { im_uid: ' im:u7 ', name: '小禾', avatar: 'a.png', wechat_user_id: 'w7' }

// In the last shape the inner `data` has no agent's field, so the outer record counts.
it.each([agent, { data: agent }, { data: { data: agent } }, { data: { ...agent, data: { other: 1 } } }])(
  'finds the agent in %j',
  (answer) => {
    expect(parseServiceContact(answer)).toEqual({
      channelId: 'im:u7',
      unionId: 'u7',
      nickname: '小禾',
      avatar: 'a.png',
      wechat_user_id: 'w7',
      peerWechatUserId: 'w7',
    })
  },
)

it('fills in what the agent lacks', () => {
  const contact = parseServiceContact({ data: { im_uid: 'im:u7', peerWechatUserId: 'w8' } })
  expect(contact).toMatchObject({ nickname: '客服', avatar: '', wechat_user_id: 'w8' })
})

// The prefix alone, once trimmed, names nobody.
it.each([null, { data: 'none' }, { data: { im_uid: 'user7' } }, { data: { im_uid: 'im: ' } }])(
  'makes no contact of %j',
  (answer) => expect(parseServiceContact(answer)).toBeNull(),
)
