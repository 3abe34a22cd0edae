/*
 * Seeds the doctors and their common diagnoses, and offers a control that switches doctors online
 * or offline. A doctor's account is kept apart in the users table and linked by `user_id`, which
 * may be missing until `accountOf` creates it.
 */
import type { DoctorRecord } from '@/api/types/doctor'
import { ask, control, oneOf } from '../../core/controls'
import { defineTable } from '../../core/state'
import { picture } from '../../media/pictures'
import { accounts, users } from '../account/users'
import { PharmacyId } from '../pharmacy/pharmacies'

/**
 * These are positions in `ROWS` counted from 1. Doctors below `offline` start online, so 1 and 2
 * are online, 3 and 4 are not.
 */
export const DoctorId = { online: 1, offline: 3 } as const

export interface Doctor extends DoctorRecord {
  id: number
  skill_group_id: number
  seat_no: string
  /** The doctor's account; see `accountOf`. */
  user_id?: number
}

const HOSPITAL = '栖禾互联网医院'

const ROWS = [
  ['孙慧', '主任医师', '心血管内科', '高血压、冠心病、高脂血症的长期用药管理', 30],
  ['吴启明', '副主任医师', '内分泌科', '2型糖尿病、甲状腺疾病、骨质疏松', 20],
  ['郑若兰', '主治医师', '中医科', '脾胃调理、失眠、慢性咳嗽', 15],
  ['何志远', '主治医师', '全科', '感冒发热、过敏性鼻炎、常见慢性病复诊', 9.9],
] as const

export const doctors = defineTable(() =>
  ROWS.map(([name, rank, department, expertise, consult_fee], index): Doctor => {
    // Many figures derive from the id: doctor 1 has 22 years, a rating of 4.9 and 2583
    // prescriptions. The formulas suit a short list, as a sixth doctor would get a `recipe_num` of
    // -502.
    const id = index + 1
    return {
      id,
      name,
      rank,
      department,
      expertise,
      consult_fee,
      portrait: picture('avatar', name),
      online: id < DoctorId.offline ? 1 : 0,
      hospital: { name: HOSPITAL, prescrip_seal: picture('seal', HOSPITAL) },
      signature: picture('signature', name),
      qcc: `11033010600${2716 + id * 431}`,
      user_id: name === accounts.doctor.name ? accounts.doctor.id : undefined,
      address: '浙江省杭州市',
      profile: `从事${department}临床工作${26 - id * 4}年，注重用药安全与生活方式指导。`,
      rating: (50 - id) / 10,
      recipe_num: 3200 - id * 617,
      avg_reply_time: `${id + 1}分钟`,
      seat_no: String(8000 + id),
      skill_group_id: 2,
    }
  }),
)

/** A doctor who is no demo account gets an account at first need. */
export function accountOf(doctor: Doctor) {
  // The new id is written back to the doctor, so a second call finds the same account instead of
  // inserting another.
  doctor.user_id ??= users().insert({
    nick_name: doctor.name,
    head_img_url: doctor.portrait ?? '',
    is_doctor: true,
    rolesByPharmacy: { [PharmacyId.live]: ['doctor'] },
  }).id
  return users().get(doctor.user_id)
}

export const commonDiagnoses = defineTable(() =>
  ['原发性高血压', '高脂血症'].map((value, index) => ({ id: index + 1, doctor_id: DoctorId.online as number, value })),
)

export const setDoctorsOnline = control(
  'health/set-doctors-online',
  'Put doctors online or offline',
  {
    id: oneOf('Doctor', () => [
      [undefined, 'all of them'],
      ...doctors().rows.map(({ id, name }) => [id, name] as const),
    ]),
    online: ask('Online', false),
  },
  ({ id, online }: { id?: number; online: boolean }) => {
    // No id means all doctors. Ids start at 1, so the truth test never mistakes a real doctor for
    // none. `online` is stored as 1 or 0.
    for (const doctor of id ? [doctors().get(id)] : doctors().rows) doctor.online = Number(online)
  },
)
