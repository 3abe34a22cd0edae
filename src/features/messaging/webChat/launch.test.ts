/*
 * Checks the launch address of each chat kind by parsing it back into parameters, and the line
 * that describes a family member on a card. Besides the values, it pins the order of the
 * parameters and of the keys inside them, so reordering properties in the launch code makes these
 * tests fail. One shared visit supplies the data, and single tests replace parts of it.
 */
import { expect, it, vi } from 'vitest'
import { settings } from '@/common/settings'
import { personCard } from './cards'
import { launchAddress, type Visit } from './launch'
import type { WebChatKind } from './openWebChat'

const query = {
  seat_no: '8001',
  skill_group_id: '77',
  recipe_id: '5',
  record_id: '6',
  table_id: '7',
  recordPhone: '139',
}
/**
 * Left unescaped in an address, the "&" in the name would start a new parameter and the "#" a
 * fragment.
 */
const VISIT: Visit = { query, phone: '13800001234', wechatUserId: 201, person: { id: 1, name: '李&王#1' } }

/**
 * The merge is shallow: a query among the changes replaces the shared one whole, seat and record
 * ids included. A missing parameter becomes "", on which JSON.parse throws, so the test fails.
 */
function launch(kind: WebChatKind, changes: Partial<Visit> = {}) {
  const params = Object.fromEntries(new URL(launchAddress(kind, { ...VISIT, ...changes })).searchParams)
  return { params, field: JSON.parse(params.customField ?? ''), other: JSON.parse(params.otherParams ?? '') }
}

const keys = (record: object) => Object.keys(record).join(' ')
const FIELD_FIRST = 'customField urlTitle language otherParams'
const FIELD_LAST = 'urlTitle language otherParams customField'

// Each row gives the kind, the parameters after clientId, the additions to customField and the
// keys of otherParams. The shared visit has a seat, so "consultation" names an agent and no
// peerId.
it.each<[WebChatKind, string, object, string]>([
  ['private', FIELD_FIRST, {}, 'agent peerId nickName'],
  ['service', `${FIELD_FIRST} wechatOrAppImplant`, {}, 'peerId nickName'],
  ['doctor', FIELD_LAST, { recipe_id: '5', uuid: 201 }, 'peerId productInfo nickName'],
  ['designated_doctor', FIELD_FIRST, { recipe_id: '5', uuid: 201 }, 'agent nickName productInfo'],
  ['createRecord', FIELD_LAST, { id: '5', phone: '139' }, 'peerId agent productInfo nickName'],
  ['consultation', FIELD_LAST, { uuid: 201, id: '6', table_id: '7' }, 'agent productInfo nickName'],
  ['paidConsultation', FIELD_LAST, { uuid: 201, id: '6' }, 'peerId agent productInfo nickName'],
])('launches a %s chat with its own parameters, in order', (kind, order, fields, otherKeys) => {
  const { params, other } = launch(kind)
  expect(keys(params)).toBe(`accessId fromUrl clientId ${order}`)
  // Comparing the JSON text also checks key order and types: the user id stays the number 201.
  expect(params.customField).toBe(
    JSON.stringify({ 手机号: '13800001234', wechat_user_id: 201, origin_doctor: '8001', ...fields }),
  )
  expect(keys(other)).toBe(otherKeys)
})

it('carries "#" and "&" inside a card unharmed', () => {
  expect(launch('doctor').other).toMatchObject({
    peerId: '77',
    nickName: '1234用户',
    productInfo: { title: '李&王#1', tags: [{ url: `${settings.restBase}/web#/pages/prescription/writer` }, {}] },
  })
})

// The text "null" counts as no skill group, and the user id takes the place of the empty phone.
it('falls back for a visitor without phone, seat or skill group', () => {
  const bare = { phone: '', query: { skill_group_id: 'null' } }
  const { params, field, other } = launch('consultation', bare)
  expect(params.clientId).toBe('201')
  expect(field).toEqual({ wechat_user_id: 201, uuid: 201 })
  expect(other).toEqual({ peerId: settings.webChat.doctorGroup, nickName: '游客用户', productInfo: expect.anything() })
  expect(launch('private', bare).other).toEqual({ peerId: settings.webChat.doctorGroup, nickName: '游客' })
  expect(launch('createRecord', bare).other.productInfo.sub_title).toBe('客服: -')
})

it.each([
  [{ sex: '女', id_card: '330102196006160021', birth_date: 1, phone: '13800001234' }, '女 63岁 138****1234'],
  [{ sex: '男', birth_date: Date.parse('1990-06-15T00:00+08:00') / 1000 }, '男 34岁'],
  [{}, '-'],
])('describes the person %j as %j', (person, line) => {
  // Ages depend on today, so the clock stands at 15 June 2024 (month 5 counts from 0). The first
  // person turns 64 a day later and is still 63; the second turns 34 that day.
  vi.useFakeTimers({ now: new Date(2024, 5, 15) })
  expect(personCard({ id: 1, name: '李秀英', ...person }).sub_title).toBe(line)
})
