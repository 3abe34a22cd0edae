/*
 * Checks that a row's refresh stays silent: the server answers 500, one request goes out, and no
 * toast appears.
 */
import { phone } from '@testing/phone'
import { expect, it } from 'vitest'
import { storage } from '@/platform/storage'
import { refreshOrderRow } from './rowUpdates'

it('tells of no failure, which would seem to be that of the step that has changed the order', async () => {
  storage.set('Authorization', 'token')
  phone.server = () => ({ status: 500 })
  await refreshOrderRow(1, { status: '待付款' })
  expect([phone.requests.length, phone.toasts]).toEqual([1, []])
})
