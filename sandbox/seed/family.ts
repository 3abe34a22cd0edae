/*
 * Seeds the family member table with a single row, the customer's own entry, whose name and phone
 * come from the account.
 */
import type { FamilyMember } from '@/api/types/family'
import { defineTable } from '../core/state'
import { accounts } from './users'

export interface StoredMember extends FamilyMember {
  userId: number
}

const { id: userId, name, phone } = accounts.customer

export const familyMembers = defineTable((): StoredMember[] => [
  {
    id: 1,
    userId,
    name,
    phone,
    sex: '女',
    id_card: '330102195803120020',
    relation: 0,
    status: 'completed',
    is_default: true,
  },
])
