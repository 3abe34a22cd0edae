import type { Fen } from '@/utils/money'
import { defineTable } from '../../core/state'
import { accounts } from '../account/users'
import { daysAgo } from '../time'
import { colleagues } from '../trainees/colleagues'
import { PharmacyId } from './pharmacies'

/** `first` is that of `manager`. */
export const TeamId = { first: 20031, second: 20032, franchise: 20033 } as const

export interface Team {
  id: number
  pharmacy_id: number
  team_name: string
  name: string
  phone: string
  date_created: string
  /** The manager's red-packet account, if it is held on the platform. */
  account?: { balance: Fen; unconfirm_amount: Fen }
}

export const teams = defineTable((): Team[] =>
  [
    {
      id: TeamId.first,
      team_name: '杭州直营一部',
      name: accounts.manager.name,
      phone: accounts.manager.phone,
      date_created: daysAgo(420),
      account: { balance: 386_050, unconfirm_amount: 0 },
    },
    { id: TeamId.second, team_name: '杭州直营二部', name: '沈立群', phone: '13900000121', date_created: daysAgo(260) },
    { id: TeamId.franchise, team_name: '宁波加盟部', name: '顾海燕', phone: '13900000122', date_created: daysAgo(95) },
  ].map((team) => ({ ...team, pharmacy_id: PharmacyId.live })),
)

/** Recharges of a team's red-packet account that have been ordered but not paid. */
export const unpaidRecharges = defineTable((): { id: number; team_id: number; amount: Fen }[] => [
  { id: 1, team_id: TeamId.first, amount: 50_000 },
])

export const staffOf = (team: Team) =>
  colleagues().rows.filter((row) => row.team === team.team_name && row.phone !== team.phone)
