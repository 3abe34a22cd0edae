/*
 * Checks which values reach the invitation's query: a seat displaces the skill group, empty values
 * drop out, and an "&" inside a value is escaped and cannot add a second `type`.
 */
import { expect, test } from 'vitest'
import { invitationPath } from './invitation'

test.each([
  [{ table_id: 3, seat_no: '8001', skill_group_id: 2 }, '&table_id=3&seat_no=8001'],
  [{ table_id: '', seat_no: '', skill_group_id: 2 }, '&skill_group_id=2'],
  [{}, ''],
  [{ seat_no: '1&type=service' }, '&seat_no=1%26type%3Dservice'],
])('the invitation for %o', (values, middle) => {
  expect(invitationPath({ record_id: 1, ...values })).toBe(`pages/webView/index?record_id=1${middle}&type=consultation`)
})
