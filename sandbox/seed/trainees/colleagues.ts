/*
 * Seeds the staff of one pharmacy: three with accounts, who keep their user ids and form the first
 * team, then those without, who alternate between the other two teams.
 */
import { defineTable } from '../../core/state'
import { accounts } from '../account/users'
import { PharmacyId } from '../pharmacy/pharmacies'

export interface Colleague {
  /** Of somebody with an account, its user id. */
  id: number
  pharmacy_id: number
  name: string
  phone: string
  team: string
  /** The name of the team's manager. */
  manager: string
  commission_ratio?: number
  date_created?: string
  date_updated?: string
}

const TEAMS = [
  { team: '杭州直营一部', manager: accounts.manager.name },
  { team: '杭州直营二部', manager: '沈立群' },
  { team: '宁波加盟部', manager: '顾海燕' },
] as const

/**
 * Ids count up from 41 in this order. Seeded trainees and applications refer to 41 by number, so
 * append new names rather than insert them.
 */
const WITHOUT_ACCOUNT = `许文静 高子涵 唐悦 韩雪松 曹雨桐 邓佳 冯可欣 彭思远 曾晓琳 萧然 田甜
  董一鸣 袁梦 潘婷婷 于浩 蒋欣怡 蔡明轩 余安安 杜若 叶舒 程诺`.split(/\s+/)

/** The customer-service staff, to whom trainees belong. */
export const colleagues = defineTable((): Colleague[] =>
  [
    ...[accounts.manager, accounts.service, accounts.assistant].map(({ id, name, phone }) => ({
      id,
      name,
      phone,
      ...TEAMS[0],
    })),
    ...WITHOUT_ACCOUNT.map((name, at) => ({
      id: 41 + at,
      name,
      phone: String(13900000141 + at),
      ...TEAMS[at % 2 ? 2 : 1],
    })),
  ].map((colleague) => ({ ...colleague, pharmacy_id: PharmacyId.live })),
)
