import type { PharmacyRecord } from '@/api/types/pharmacy'
import { defineTable } from '../../core/state'
import { picture } from '../../media/pictures'

export const PharmacyId = { live: 1, order: 2, pending: 3 } as const

export const pharmacies = defineTable((): PharmacyRecord[] => [
  {
    id: PharmacyId.live,
    name: '栖禾大药房（西湖店）',
    full_name: '杭州栖禾大药房连锁有限公司西湖店',
    address: '浙江省杭州市西湖区文三路 128 号',
    phone: '0571-88001001',
    status: 'approved',
    type: 'live',
    live_cover: picture('cover', '健康大讲堂'),
    skill_group_external_id: 2,
    setting: { im_enabled: true, show_live_list: true },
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
    setting: { im_enabled: true },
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
