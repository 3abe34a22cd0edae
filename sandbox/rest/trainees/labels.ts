/*
 * Manages the labels under which a pharmacy groups its trainees, and sends broadcasts to them. A
 * label stores only student ids; names and other details are looked up on each read. labelFor,
 * labelsFor, studentFor and studentsFor check that the user works for the pharmacy, so handlers
 * fetch their rows through them before changing or sending.
 */
import type { LabelRecord } from '@/api/types/label'
import { MessageType } from '@/utils/imMessage'
import { toImUid } from '@/utils/imUid'
import { asList, asNumber, asText, sameId } from '@/utils/loose'
import { requireStaffOf } from '../../core/access'
import { refuse } from '../../core/answers'
import { on } from '../../core/rest'
import { matches } from '../../core/search'
import { postToPerson } from '../../im'
import type { User } from '../../seed/account/users'
import { labels, type Label } from '../../seed/trainees/labels'
import { pharmacyIdOf, students, wechatOf } from '../../seed/trainees/students'
import { studentFor, studentsFor } from './access'

function labelRecord({ id, title, student_ids }: Label): LabelRecord {
  const members = student_ids.map((studentId) => {
    const student = students().get(studentId)
    const { nickname, ...wechat } = wechatOf(student)
    // The nickname goes first, and the student's own name stands in when there is none.
    return { id: studentId, name: nickname || student.name, ...wechat }
  })
  return { id, title, count: members.length, names: members.map(({ name }) => name), students: members }
}

function labelFor(user: User, id: unknown) {
  const label = labels().get(id)
  requireStaffOf(user, label.pharmacy_id)
  return label
}

function labelsFor(user: User, pharmacyId: unknown) {
  requireStaffOf(user, pharmacyId)
  return labels().rows.filter(({ pharmacy_id }) => sameId(pharmacy_id, pharmacyId))
}

/**
 * Returns the trimmed title or refuses. The caller chooses the labels to compare with: ' VIP ' is
 * refused if one of them is already called 'VIP'.
 */
function freeTitle(title: unknown, others: Label[]) {
  const text = asText(title).trim() || refuse('请输入标签名称')
  return others.some((label) => label.title === text) ? refuse('标签名称已存在') : text
}

/**
 * The Set keeps an id from entering twice: joining 2 and 3 to a label with 1 and 2 gives 1, 2 and
 * 3.
 */
const join = (label: Label, ids: number[]) => void (label.student_ids = [...new Set([...label.student_ids, ...ids])])

const leave = (label: Label, ids: number[]) =>
  void (label.student_ids = label.student_ids.filter((id) => !ids.includes(id)))

on('labelList', ({ params, user, pharmacyId }) =>
  labelsFor(user, pharmacyId)
    .filter(({ title }) => matches(params.search, title))
    .map(labelRecord),
)

on('labelDetail', ({ params, user }) => labelRecord(labelFor(user, params.id)))

on('createLabel', ({ params, user, pharmacyId }) => {
  const title = freeTitle(params.title, labelsFor(user, pharmacyId))
  return labelRecord(labels().insert({ title, pharmacy_id: asNumber(pharmacyId), student_ids: [] }))
})

on('updateLabel', ({ params, user }) => {
  const label = labelFor(user, params.id)
  // The label itself is left out, as saving it with an unchanged title would otherwise be refused.
  const others = labelsFor(user, label.pharmacy_id).filter((other) => other !== label)
  label.title = freeTitle(params.title, others)
})

on('deleteLabel', ({ all, user }) => {
  // The ids are all checked before the first label is removed, so one refused id leaves every
  // label in place.
  for (const label of all('ids').map((id) => labelFor(user, id))) labels().remove(label.id)
})

on('addStudentToLabel', ({ params, user }) => {
  const ids = asList(params.student_ids).map((id) => studentFor(user, id).id)
  join(labelFor(user, params.label_id), ids)
})

on('removeStudentFromLabel', ({ params, all, user }) =>
  leave(labelFor(user, params.id), all('student_ids').map(Number)),
)

on('addStudentLabel', ({ params, user }) => {
  const student = studentFor(user, params.student_id)
  // label_ids is the complete set the student should have within their pharmacy. A student in
  // labels 1 and 2 who is sent with 2 and 3 leaves 1, stays in 2 and joins 3.
  for (const label of labelsFor(user, pharmacyIdOf(student))) {
    const change = asList(params.label_ids).some((id) => sameId(id, label.id)) ? join : leave
    change(label, [student.id])
  }
})

on('wukongMessageBroadcast', ({ params: { union_ids, label_ids, type, ...fields }, user, pharmacyId }) => {
  const tagged = asList(label_ids).flatMap((id) => labelFor(user, id).student_ids)
  // Recipients come from the current pharmacy only, even if a label belongs to another one the
  // user works for. A student qualifies by label or by union_id, and the empty array drops those
  // who do not or who have no union_id.
  const unionIds = studentsFor(user, pharmacyId).flatMap((student) => {
    const { union_id } = wechatOf(student)
    return union_id && (tagged.includes(student.id) || asList(union_ids).includes(union_id)) ? union_id : []
  })
  // The type from the request moves to msg_type, because type has to mark the message as a
  // broadcast.
  const payload = { ...fields, type: MessageType.broadcast, msg_type: asNumber(type) }
  // Two students with the same union_id are one person, and the Set makes sure that the message is
  // posted once.
  for (const unionId of new Set(unionIds)) postToPerson(toImUid(unionId), payload, { from: user })
})
