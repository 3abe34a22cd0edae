import type { Id, PageParams } from './common'

export interface PharmacySetting {
  share_doctor_recipe?: boolean
  im_enabled?: boolean
  enable_not_product?: boolean
  show_live_list?: boolean
  template?: { questions?: unknown }
  /** Without it the pharmacy takes only cash on delivery. */
  online_payment_enabled?: boolean
  /** A doctor must write advice when reviewing an archive. */
  enable_opinion?: boolean
  share_doctor_review?: boolean
  has_sf_express?: boolean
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
  skill_group_id?: Id
  /** The cross-pharmacy list's name for `skill_group_external_id`. */
  external_id?: Id
  share_doctor_recipe?: boolean
  setting?: PharmacySetting
}

export type LicenceKey = 'uscc' | 'dpl' | 'fbl' | 'mppl' | `class_${1 | 2 | 3}_license` | `pharmacist_${1 | 2}`
export type LicenceNumberField = Exclude<LicenceKey, 'dpl' | 'fbl' | 'mppl'> | `${'dpl' | 'fbl' | 'mppl'}_code`
export type LicencePictureField = `${LicenceKey}_image`

export type PharmacyLicences = Partial<
  Record<LicenceNumberField | LicencePictureField, string | null> & Record<`${LicencePictureField}_id`, Id | null>
>

/** A pharmacy's full record. It may lack `setting`. */
export interface PharmacyProfile extends PharmacyRecord, PharmacyLicences {
  logo?: string
  /** The scope of business. */
  sob?: string
}

export interface PharmacyListing extends Pick<PharmacyRecord, 'id' | 'name' | 'full_name' | 'phone' | 'address'> {
  image_list?: { logo?: string[] | string | null } | null
}

export interface MyPharmaciesParams extends Partial<PageParams> {
  with_setting?: boolean
  /** Empty for every type. */
  type?: PharmacyRecord['type'] | ''
}
