/*
 * Lists who looked at which package through which representative, built afresh on each call so
 * that the dates stay relative to now.
 */
import { accounts } from '../account/users'
import { PharmacyId } from '../pharmacy/pharmacies'
import { daysAgo } from '../time'

const { customer, newcomer, manager, service } = accounts

/**
 * Keep the order: a row's place sets its date, giving 0.2, 1.2 and 2.2 days ago.
 */
const ROWS = [
  [customer.name, customer.phone, '血压管理季度套餐', service.id, 12],
  [newcomer.name, newcomer.phone, '换季感冒常备套餐', service.id, 1],
  ['罗长海', '13700000022', '居家健康监测套餐', manager.id, 4],
] as const

/** Newest first. */
export const visitors = () =>
  ROWS.map(([customer_name, customer_phone, name, service_id, count], at) => ({
    customer_name,
    customer_phone,
    name,
    service_id,
    count,
    pharmacy_id: PharmacyId.live,
    data_updated: daysAgo(0.2 + at),
  }))
