/*
 * Seeds three pharmacies that differ in status, type and settings, so that each case has a row to
 * show it. Other tables refer to them by `PharmacyId`, and order records take their name, phone
 * and return address from here.
 */
import type { PharmacyRecord } from '@/api/types/pharmacy'
import { defineTable } from '../../core/state'
import { picture } from '../../media/pictures'
import { motif } from '../../media/shopDrawings'
import { generalQuestions } from './healthQuestions'

/**
 * Orders, teams and licence profiles are tied to these numbers, so a changed one moves them along
 * only where this constant is used.
 */
export const PharmacyId = { live: 1, order: 2, pending: 3 } as const

/**
 * The first has a live cover and shows its live list; the second has `has_sf_express` instead. The
 * pending one has no phone, full name or question template, so readers must cope with those
 * missing. Each `generalQuestions()` call gives a pharmacy its own list.
 */
export const pharmacies = defineTable((): PharmacyRecord[] => [
  {
    id: PharmacyId.live,
    name: '栖禾大药房（西湖店）',
    full_name: '杭州栖禾大药房连锁有限公司西湖店',
    address: '浙江省杭州市西湖区文三路 128 号',
    phone: '0571-88001001',
    status: 'approved',
    type: 'live',
    live_cover: picture('cover', motif('Presentation', 158, '健康讲堂')),
    skill_group_external_id: 2,
    skill_group_id: 2,
    share_doctor_recipe: true,
    setting: {
      im_enabled: true,
      show_live_list: true,
      online_payment_enabled: true,
      share_doctor_recipe: true,
      enable_not_product: true,
      enable_opinion: true,
      template: { questions: generalQuestions() },
    },
  },
  {
    id: PharmacyId.order,
    name: '栖禾大药房（滨江店）',
    full_name: '杭州栖禾大药房连锁有限公司滨江店',
    address: '浙江省杭州市滨江区江南大道 66 号',
    phone: '0571-88001002',
    status: 'approved',
    type: 'order',
    skill_group_external_id: 2,
    skill_group_id: 2,
    share_doctor_recipe: true,
    setting: {
      im_enabled: true,
      online_payment_enabled: true,
      has_sf_express: true,
      share_doctor_recipe: true,
      enable_not_product: true,
      template: { questions: generalQuestions() },
    },
  },
  {
    id: PharmacyId.pending,
    name: '栖禾大药房（余杭店）',
    address: '浙江省杭州市余杭区文一西路 900 号',
    status: 'pending',
    type: 'common',
    setting: {},
  },
])
