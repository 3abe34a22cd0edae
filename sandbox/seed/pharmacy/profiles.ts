/*
 * Seeds the licence details of the pharmacies, kept apart from their main rows and joined to them
 * by the same id. Each licence has a code typed in the row and a picture made by `scan`, which
 * reads the pharmacy's full name from `pharmacies`.
 */
import type { LicenceKey, PharmacyLicences, PharmacyProfile } from '@/api/types/pharmacy'
import { defineTable } from '../../core/state'
import { picture } from '../../media/pictures'
import { pharmacies, PharmacyId } from './pharmacies'

const SCOPE = '中成药、中药饮片、化学药制剂、抗生素制剂、保健食品及第二类医疗器械零售'

/**
 * Builds two field names from the key: 'uscc' for pharmacy 1 gives `uscc_image` and
 * `uscc_image_id`, the latter with the value 'uscc-1'. The pharmacy needs a `full_name`, as the
 * picture's text would otherwise read "undefined"; the pending one has none and gets no scans.
 */
const scan = (key: LicenceKey, title: string, pharmacyId: number): PharmacyLicences => ({
  [`${key}_image`]: picture('licence', `${title} ${pharmacies().get(pharmacyId).full_name}`),
  [`${key}_image_id`]: `${key}-${pharmacyId}`,
})

/** What only a pharmacy's full record holds. The second pharmacy has yet to upload its drug licence. */
export const profiles = defineTable((): (Omit<PharmacyProfile, 'name'> & { id: number })[] => [
  {
    id: PharmacyId.live,
    logo: picture('avatar', '栖禾西湖'),
    sob: SCOPE,
    uscc: '91330106MA2XH0001A',
    dpl_code: '浙CB5710128',
    fbl_code: 'JY13301060001280',
    class_2_license: '浙杭药监械经营备20210128号',
    pharmacist_1: '331221010128',
    ...scan('uscc', '营业执照', PharmacyId.live),
    ...scan('dpl', '药品经营许可证', PharmacyId.live),
    ...scan('fbl', '食品经营许可证', PharmacyId.live),
    ...scan('class_2_license', '医疗器械经营备案凭证', PharmacyId.live),
    ...scan('pharmacist_1', '执业药师注册证', PharmacyId.live),
  },
  {
    id: PharmacyId.order,
    logo: picture('avatar', '栖禾滨江'),
    sob: SCOPE,
    uscc: '91330108MA2BJ0002B',
    dpl_code: '浙CB5710066',
    class_1_license: '浙杭械备20220066号',
    ...scan('uscc', '营业执照', PharmacyId.order),
    ...scan('class_1_license', '医疗器械经营备案凭证', PharmacyId.order),
  },
  { id: PharmacyId.pending },
])
