/*
 * Checks that invitations fall back to the representative's own id and 客服, and that separators
 * vanish from a sharer's name.
 */
import { expect, it } from 'vitest'
import { invitationPath } from './invitation'

it.each([
  [undefined, 'sharer_id=105&sharer_name=客服&member_table_id='],
  [
    { id: 7, sharer_id: 104, sharer_name: '陈&sharer_id=9?#' },
    'sharer_id=104&sharer_name=陈sharer_id9&member_table_id=7',
  ],
])('invites %j', (member, pairs) => {
  expect(invitationPath(105, member)).toBe(`pages/login/index?${pairs}&mode=1`)
})
