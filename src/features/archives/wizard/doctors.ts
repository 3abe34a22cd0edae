import type { DoctorRecord } from '@/api/types/doctor'
import { apiRequest } from '@/common/request'

type Doctor = Partial<DoctorRecord>

export const isOnline = ({ online, is_online }: Doctor) => Boolean(online || is_online)

/** An empty record when there is none. */
export const fetchDefaultDoctor = async (): Promise<Doctor> => (await apiRequest('getDefaultDoctor')).data ?? {}

/** Why the default doctor cannot be taken; empty when nothing speaks against it. */
export function defaultDoctorProblem(doctor: Doctor) {
  if (!doctor.id) return '未指定医生'
  return doctor.is_online ? '' : '医生尚未上线'
}

/** Lists may leave out a doctor's seat in the web chat. */
export async function withSeat(doctor: Doctor): Promise<Doctor> {
  if (doctor.seat_no || !doctor.id) return { ...doctor }
  const { data } = await apiRequest('getDoctorDetail', { id: doctor.id })
  return { ...doctor, seat_no: data?.seat_no }
}
