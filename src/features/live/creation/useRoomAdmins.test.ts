/*
 * Runs useRoomAdmins inside a page to check what it exchanges with the opener and what a repeated
 * lookup does to a flag.
 */
import { phone } from '@testing/phone'
import { expect, it, vi } from 'vitest'
import { inPage } from '../../../../tests/unit/scope'
import { useRoomAdmins } from './useRoomAdmins'

it('flags those whom its opener names, and hands the flagged ones back', () => {
  const channel = { on: vi.fn(), off: vi.fn(), emit: vi.fn() }
  Object.assign(phone.pages[0] ?? {}, { getOpenerEventChannel: () => channel })
  const { leave } = inPage(() => useRoomAdmins(''))

  // Calls the listener as the opener would. Of the sample rows, mock_2 and mock_4 start with a
  // flag; the given list replaces those flags, and id 9, which matches no row, is not handed back.
  channel.on.mock.calls[0]?.[1]([{ id: 'mock_1' }, { id: 'mock_3' }, { id: 9 }])
  leave()
  expect(channel.emit.mock.calls).toMatchObject([['adminsChanged', [{ id: 'mock_1' }, { id: 'mock_3' }]]])
})

it('keeps the flag of somebody who is found again', async () => {
  phone.server = () => ({ body: { data: { wechat_user_id: 7, phone: '13800000001' } } })
  const admins = Object.assign(inPage(() => useRoomAdmins('501')).result, { phone: '13800000001' })
  await admins.lookUp()
  // A looked-up row arrives without a flag, so the second lookup would clear this one if it simply
  // replaced the row.
  Object.assign(admins.rows[0] ?? {}, { isAdmin: true })
  await admins.lookUp()
  expect(admins.rows).toMatchObject([{ id: '7', memberLabel: '138****0001', isAdmin: true }])
})
