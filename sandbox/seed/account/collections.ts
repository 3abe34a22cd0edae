/*
 * Keeps favourites and browsing history as two tables of the same shape, served by the same
 * functions. Marking a target again first removes its old mark, so it moves to the newest place
 * and is not listed twice.
 */
import { sameId } from '@/utils/loose'
import { defineTable, type Table } from '../../core/state'
import { MedicineId } from '../shop/medicines'
import { accounts, type User } from './users'

/** A medicine or a medicine set that a user has saved or looked at; the newest is last. */
export interface Mark {
  id: number
  user_id: number
  target_id: number
}

/**
 * Ids restart at 1 in each table.
 */
const customerMarks = (...targets: number[]) =>
  targets.map((target_id, index): Mark => ({ id: index + 1, user_id: accounts.customer.id, target_id }))

export const favourites = defineTable(() =>
  customerMarks(3, 10, 13, 14, 16, 25, 35, 39, 40, MedicineId.calcium, 503, 37),
)
export const browseHistory = defineTable(() => customerMarks(9, 502, MedicineId.calcium, MedicineId.pressure))

/**
 * Without a user the compared id is undefined, which equals no stored user_id, so a visitor has no
 * marks.
 */
const markOf = (marks: Table<Mark>, user: User | undefined, targetId: unknown) =>
  marks.rows.find((mark) => mark.user_id === user?.id && sameId(mark.target_id, targetId))

export const isFavourite = (user: User | undefined, targetId: number) => Boolean(markOf(favourites(), user, targetId))

export const unmark = (marks: Table<Mark>, user: User, targetId: unknown) =>
  marks.remove(markOf(marks, user, targetId)?.id)

export function mark(marks: Table<Mark>, user: User, target_id: number) {
  // With a history of 9 and 502, marking 9 again gives 502 and 9.
  unmark(marks, user, target_id)
  marks.insert({ user_id: user.id, target_id })
}
