/*
 * Manages health archives from draft through review to the order. Staff save an archive, its table
 * decides whether it waits for a doctor, a doctor's review sets the final status, and an approved
 * archive with products can be opened as a share for ordering. Access is settled by managedArchive
 * for those who handle archives and by isCustomerOf for the person described.
 */
import { asRecord, sameId } from '@/utils/loose'
import { requireStaffOf, worksFor } from '../../core/access'
import { notFound, paged, refuse } from '../../core/answers'
import { on } from '../../core/rest'
import { matches } from '../../core/search'
import type { User } from '../../seed/account/users'
import { archiveCode, archiveRecord, archives, traineeOf, type Archive } from '../../seed/archives/archives'
import { openShare, refuseWhileRunning, shareOfArchive } from '../../seed/archives/shares'
import { now } from '../../seed/time'
import { pharmacyIdOf } from '../../seed/trainees/students'
import { studentFor } from '../trainees/access'
import { requireDoctor } from '../workbench/seats'
import { acceptTable } from './shares'

/** An archive belongs to the pharmacy that fills it and to the one whose trainee it describes. */
const pharmaciesOf = (archive: Archive) => [archive.pharmacy_id, pharmacyIdOf(traineeOf(archive))]

const isCustomerOf = (user: User, archive: Archive) => traineeOf(archive).user_id === user.id

/**
 * A doctor may manage any archive, others only one of a pharmacy they work for. The rest get the
 * not found answer, which doesn't reveal that the archive exists.
 */
function managedArchive(user: User, id: unknown) {
  const archive = archives().get(id)
  const mayManage = user.is_doctor || pharmaciesOf(archive).some((pharmacyId) => worksFor(user, pharmacyId))
  return mayManage ? archive : notFound()
}

function store(fields: Pick<Archive, 'table' | 'pharmacy_id' | 'sharer_id' | 'status'>) {
  const archive = archives().insert({ ...fields, date_created: now() })
  // The code is derived from the id, which exists only after the insert.
  archive.code = archiveCode(archive.id)
  return { id: archive.id }
}

/**
 * Saving never approves anything: the archive either waits for a doctor or stays a draft.
 */
const statusAfterSaving = ({ share_doctor }: Archive['table']) => (share_doctor ? 'pending' : 'draft')

on('getHealthyArchive', ({ params, user }) => {
  const { pharmacy_id, student_id, status, search_field, search } = params
  requireStaffOf(user, pharmacy_id)
  // Status is tested on the stored row, where the value all lets every row through. Student and
  // search filters come after archiveRecord because they read fields of the finished record.
  const rows = archives()
    .rows.filter((archive) => pharmaciesOf(archive).some((id) => sameId(id, pharmacy_id)))
    .filter((archive) => [archive.status, 'all'].includes(status))
    .map(archiveRecord)
    .filter((record) => !student_id || sameId(record.student_id, student_id))
    .filter((record) => !search_field || matches(search, asRecord(record)[search_field]))
  return paged(rows.reverse(), params)
})

on('miniProgramHealthRecordList', ({ params, user }) => {
  // Customers see an archive in this list only once it has been sent to them.
  const sent = archives().rows.filter((archive) => archive.send_customer_time && isCustomerOf(user, archive))
  return paged(sent.reverse().map(archiveRecord), params)
})

on('retrieveHealthRecordDetails', ({ params, user }) => {
  const archive = archives().get(params.id)
  return archiveRecord(isCustomerOf(user, archive) ? archive : managedArchive(user, params.id))
})

on('postHealthyArchive', (request) => {
  const accepted = acceptTable(request)
  // Called for its check alone; the result is not used. This and the next check must pass before
  // anything is stored.
  studentFor(request.user, accepted.table.student_id)
  refuseWhileRunning(accepted.table)
  return store({ ...accepted, status: statusAfterSaving(accepted.table) })
})

on('updateHealthRecord', (request) => {
  const archive = managedArchive(request.user, request.params.id)
  const { table, pharmacy_id } = acceptTable(request)
  // What a doctor said of the old version does not hold for the new one.
  const unreviewed = { opinion: '', cs_opinion: '', rejected_reason: '', review_time: '', review_doctor_id: 0 }
  // Editing an approved archive takes the approval away: it returns to pending or draft, and its
  // review fields are emptied.
  Object.assign(archive, { table, pharmacy_id, status: statusAfterSaving(table) }, unreviewed)
})

on('copyHealthRecord', ({ params, user }) => {
  const { table, pharmacy_id } = managedArchive(user, params.id)
  // The copy takes over neither review nor sending time, and the user who copies becomes its
  // sharer. Its table is the original's, which is harmless to edits because updateHealthRecord
  // replaces a table whole.
  return store({ table, pharmacy_id, sharer_id: user.id, status: 'draft' })
})

on('deleteHealthRecord', ({ params, user }) => {
  const archive = managedArchive(user, params.id)
  if (archive.status === 'approved') refuse('已审核档案不能删除')
  archives().remove(archive.id)
})

on('shareHealthRecordToCustomer', ({ params, user }) => {
  // The sender becomes the archive's sharer, since the app offers the next steps to the sharer alone.
  Object.assign(managedArchive(user, params.id), { send_customer_time: now(), sharer_id: user.id })
})

on('doctorReviewHealthRecord', ({ params, user }) => {
  const { id, action, opinion = '', rejected_reason = '', cs_opinion } = params
  // The doctor check sits inside this object, so it runs before the archive is even looked up.
  const review = { status: action, review_doctor_id: requireDoctor(user).id, review_time: now() }
  const archive = archives().get(id)
  // Approval is final here, while a rejected archive can be reviewed again.
  if (archive.status === 'approved') refuse('该档案已审核')
  Object.assign(archive, review, { opinion, rejected_reason, cs_opinion })
})

on('filePlaceOrder', ({ params, user }) => {
  const archive = managedArchive(user, params.id)
  if (archive.status !== 'approved') refuse('档案尚未审核通过')
  if (!archive.table.quotes) refuse('该档案没有产品')
  // Reached only with an approved archive whose table has quotes. The answer is the id of the
  // opened share, with the current user as its sharer.
  return openShare(shareOfArchive(archive, user.id)).id
})
