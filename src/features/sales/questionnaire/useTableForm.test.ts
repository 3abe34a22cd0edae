import { phone } from '@testing/phone'
import { inPage } from '@testing/scope'
import { expect, it } from 'vitest'
import { storage } from '@/platform/storage'
import { useTableForm } from './useTableForm'

it("knows the customer's own ID number whether its X is small or not", async () => {
  storage.set('Authorization', 'token')
  phone.server = () => ({ body: { data: [{ id: 1, relation: 0, id_card: '33010219580312002X' }] } })
  const { result: table } = inPage(() => useTableForm({ id: 7, info_json: '[]' }, { live: false }))
  table.enterIdCard('33010219580312002x')
  await table.findRelation()
  expect(table.form.relation).toBe(0)
})
