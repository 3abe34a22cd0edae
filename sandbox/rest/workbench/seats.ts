/*
 * Signs a doctor in by seat number and keeps the diagnoses each doctor has saved. The reading,
 * adding and deleting of diagnoses all pass through savedDiagnoses, which accepts only the
 * caller's own doctor id.
 */
import { sameId } from '@/utils/loose'
import { forbidden } from '../../core/access'
import { notFound, refuse } from '../../core/answers'
import { on } from '../../core/rest'
import { issueToken, type User } from '../../seed/account/users'
import { accountOf, commonDiagnoses, doctors } from '../../seed/health/doctors'

/**
 * Gives the doctor's row, whose id is the doctor id and not the user id.
 */
export const requireDoctor = (user: User) => doctors().rows.find((doctor) => doctor.user_id === user.id) ?? forbidden()

function savedDiagnoses(user: User, doctorId: unknown) {
  const { id } = requireDoctor(user)
  return sameId(id, doctorId) ? commonDiagnoses().rows.filter((row) => row.doctor_id === id) : forbidden()
}

on('getDoctorToken', ({ params }) => {
  const doctor = doctors().rows.find(({ seat_no }) => seat_no === params.seatID) ?? notFound('坐席不存在')
  return { id: doctor.id, ...issueToken(accountOf(doctor)) }
})

on('getCommonDiagnostic', ({ params, user }) => savedDiagnoses(user, params.doctor_id))

on('createCommonDiagnostic', ({ params: { doctor_id, value }, user }) => {
  if (savedDiagnoses(user, doctor_id).some((row) => row.value === value)) refuse('该诊断已存在')
  // The doctor_id is already known to be the caller's, since savedDiagnoses ran first.
  commonDiagnoses().insert({ doctor_id: Number(doctor_id), value })
})

on('deleteCommonDiagnostic', ({ params, user }) => {
  // The search covers only the caller's own rows, so the id of another doctor's diagnosis is
  // answered as not found.
  const saved = savedDiagnoses(user, params.doctor_id).find((row) => sameId(row.id, params.id)) ?? notFound()
  commonDiagnoses().remove(saved.id)
})
