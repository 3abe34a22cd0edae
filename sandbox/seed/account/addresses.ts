/*
 * Seeds the delivery addresses: a default and a second one for the customer, and a default for the
 * manager. Other accounts start with none.
 */
import type { AddressRecord } from '@/api/types/address'
import { defineTable } from '../../core/state'
import { accounts } from './users'

export interface StoredAddress extends AddressRecord {
  id: number
  user_id: number
}

const { customer, manager } = accounts

/**
 * The const assertion keeps each row a tuple, so every cell has its own type when it is
 * destructured.
 */
export const addresses = defineTable((): StoredAddress[] =>
  (
    [
      [
        customer.id,
        customer.name,
        customer.phone,
        '浙江省 杭州市 西湖区',
        '文三路 90 号翠苑一区 3 幢 2 单元 501',
        true,
      ],
      [customer.id, '张丽', '13800000011', '上海市 上海市 浦东新区', '张杨路 1188 弄 6 号 1202 室', false],
      [manager.id, manager.name, manager.phone, '浙江省 杭州市 滨江区', '江南大道 228 号星光公寓 8 幢 903', true],
    ] as const
  ).map(([user_id, name, phone, region, address, is_default], at) => {
    // Ids follow the position from 1, so inserting a row in the middle renumbers those after it.
    return { id: at + 1, user_id, name, phone, region, address, is_default }
  }),
)

export const addressesOf = (userId: number) => addresses().rows.filter((row) => row.user_id === userId)
