import type { Id, PageParams } from './common'

export interface PharmacySetting {
  share_doctor_recipe?: boolean
  im_enabled?: boolean
  enable_not_product?: boolean
  show_live_list?: boolean
  template?: { questions?: unknown }
}

export interface PharmacyRecord {
  id: Id
  name: string
  full_name?: string
  address?: string
  /** "approved" for a certified pharmacy. */
  status?: string
  phone?: string
  location?: string
  type?: 'common' | 'live' | 'order'
  live_cover?: string
  skill_group_external_id?: Id
  setting?: PharmacySetting
}

export interface MyPharmaciesParams extends Partial<PageParams> {
  with_setting?: boolean
  /** Empty for every type. */
  type?: PharmacyRecord['type'] | ''
}
