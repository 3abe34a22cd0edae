/*
 * Answers staff requests about trainees: listing and reading them, enrolling one, and changing a
 * phone number, period, block flag or service colleague. Handlers that work on one trainee get the
 * row from studentFor, which is given the user as well as the id, and then change that row in
 * place. Reads of trainee details leave through studentRecord, which joins the row with WeChat,
 * watch-time, course, label and colleague data.
 */
import type { StudentFilter, StudentRecord } from '@/api/types/student'
import { asNumber, asText, isPresent, isTrue, sameId } from '@/utils/loose'
import { forbidden, requireStaffOf } from '../../core/access'
import { paged, refuse } from '../../core/answers'
import { on, type RestRequest } from '../../core/rest'
import { matches } from '../../core/search'
import { columns, columnsOf, periods } from '../../seed/courses/courses'
import { updateMemberOf } from '../../seed/sales/members'
import { colleaguesIn } from '../../seed/sales/team'
import { colleagues } from '../../seed/trainees/colleagues'
import { labels } from '../../seed/trainees/labels'
import { addStudent, pharmacyIdOf, phoneUserIdOf, students, wechatOf, type Student } from '../../seed/trainees/students'
import { visitsOf, watchTotalsOf } from '../../seed/trainees/visits'
import { studentFor, studentsFor } from './access'

/**
 * The row's own fields are spread first, so a joined value with the same key replaces them. A
 * trainee without a matching colleague gets an undefined sharer and team_name. The period may be
 * absent, but the column must exist because its title is read without a check.
 */
export function studentRecord(student: Student): StudentRecord {
  const { guest: _, withoutUnionId: __, service_id, ...fields } = student
  const colleague = colleagues().find(service_id)
  // Labels hold the ids of their trainees, not the other way round, so a trainee's labels are
  // found by scanning the whole label table.
  const tags = labels().rows.filter(({ student_ids }) => student_ids.includes(student.id))
  return {
    ...fields,
    ...wechatOf(student),
    ...watchTotalsOf(student),
    names: student.name,
    user_id: phoneUserIdOf(student),
    pharmacy_id: pharmacyIdOf(student),
    column_name: columns().get(student.column_id).title,
    period_name: periods().find(student.period_id)?.name,
    labels: tags.map(({ title }) => title),
    sharer: colleague?.name,
    team_name: colleague?.team,
  }
}

type Filter = RestRequest<StudentFilter>['params']

/** The column and period to filter by. The app gives their ids, or their places in the lists, counted from 1. */
function chosenCourse({ column_id, period_id, column_index, camp_index }: Filter, pharmacyId: unknown) {
  // A given id wins over a place. Place 2 reads element 1, and a place beyond the end gives
  // undefined, which getStudentList treats as no filter.
  const columnId = column_id || columnsOf(pharmacyId)[asNumber(column_index) - 1]?.id
  // camp_index counts only within the chosen column's periods, in table order, so the column has
  // to be settled first.
  const ofColumn = periods().rows.filter((period) => sameId(period.column_id, columnId))
  return { columnId, periodId: period_id || ofColumn[asNumber(camp_index) - 1]?.id }
}

/**
 * An empty search keeps everyone. A search for customer_service compares ids, while the other
 * fields go through matches as text. With no field named, the names, the phone and the WeChat user
 * id are all tried.
 */
function isFound(student: Student, { search_field, search }: Filter) {
  if (!search) return true
  if (search_field === 'customer_service') return sameId(student.service_id, search)
  const { nickname, wechat_user_id } = wechatOf(student)
  const own = { name: [nickname, student.name], phone: [student.phone], wechat_userid: [wechat_user_id] }
  // The manager stays outside own, so a search without a field does not hit trainees merely
  // because of their colleague's manager.
  const values = { ...own, manager: [colleagues().find(student.service_id)?.manager] }
  return matches(search, ...(search_field ? values[search_field] : Object.values(own).flat()))
}

on('getWZCategory', ({ params, user }) => {
  requireStaffOf(user, params.pharmacy_id)
  return paged(
    columnsOf(params.pharmacy_id).map(({ id, title }) => ({ id, name: title })),
    params,
  )
})

on('getStudentList', ({ params, user, pharmacyId: current }) => {
  // A pharmacy named in the request takes precedence over the one the request was made under.
  const pharmacyId = params.pharmacy_id || current
  const { columnId, periodId } = chosenCourse(params, pharmacyId)
  // Each filter lets everything pass when its parameter is left out. The complete flag is tested
  // with isPresent first, because false is a real choice there. The latest first_enter_time comes
  // first, and equal times fall back to the lower id, which keeps pages stable.
  const found = studentsFor(user, pharmacyId)
    .filter(({ column_id }) => !columnId || sameId(column_id, columnId))
    .filter(({ period_id }) => !periodId || sameId(period_id, periodId))
    .filter(({ period_complete }) => !isPresent(params.complete) || period_complete === isTrue(params.complete))
    .filter((student) => isFound(student, params))
    .sort((a, b) => b.first_enter_time.localeCompare(a.first_enter_time) || a.id - b.id)
  return paged(found.map(studentRecord), params)
})

on('getStudentDetail', ({ params, user }) => studentRecord(studentFor(user, params.id)))

on('showRecords', ({ params, user }) => paged(visitsOf(studentFor(user, params.id)), params))

on('getStudentAppDetails', ({ params, user, pharmacyId }) => {
  // Rows with the same union_id are one person's enrolments, each in its own column entry. The
  // name comes from the first row and is undefined when nothing matches.
  const enrolments = studentsFor(user, pharmacyId).filter((row) => sameId(wechatOf(row).union_id, params.union_id))
  return {
    names: enrolments[0]?.name,
    columns: enrolments.map(({ id, column_id }) => ({
      id: column_id,
      name: columns().get(column_id).title,
      student_id: id,
    })),
  }
})

/**
 * Returns the number unchanged if it has eleven digits starting with 1 and no row in the same
 * column holds it. The same number may still be enrolled in another column.
 */
function freePhone(phone: string, columnId: unknown) {
  if (!/^1\d{10}$/.test(phone)) refuse('手机号格式不正确')
  const taken = students().rows.some((row) => row.phone === phone && sameId(row.column_id, columnId))
  return taken ? refuse('该手机号已是本栏目学员') : phone
}

on('createStudent', ({ params, user }) => {
  // The pharmacy for the staff check is read from the column itself, so the request cannot name a
  // different one.
  const column = columns().get(params.column_id)
  requireStaffOf(user, column.pharmacy_id)
  // A new trainee joins the column's first period in table order. A column without periods leaves
  // period_id undefined.
  const period = periods().rows.find(({ column_id }) => sameId(column_id, column.id))
  // freePhone runs while this object is being built, so a refused number adds no row. The creator
  // becomes the service colleague only if found among the colleagues; otherwise the spread adds no
  // service_id.
  return addStudent({
    column_id: asNumber(column.id),
    period_id: period && asNumber(period.id),
    area: '',
    name: params.name,
    phone: freePhone(params.phone, column.id),
    ...(colleagues().find(user.id) && { service_id: user.id }),
  }).id
})

on('modifyStudentInfo', ({ params: { id, name, phone, phones, address }, user }) => {
  const student = studentFor(user, id)
  // Only fields that are present get copied, so a partial edit does not overwrite the rest with
  // undefined.
  const changes = Object.entries({ name, phone, phones, address }).filter(([, value]) => isPresent(value))
  Object.assign(student, Object.fromEntries(changes))
  // Comes after the assignment, because the member has to follow the changed row.
  updateMemberOf(student)
})

on('postStudentComplete', ({ params, user }) => {
  const student = studentFor(user, params.id)
  // The check finishes before the assignment, so a refused number leaves the old one in place.
  student.phone = freePhone(params.phone, student.column_id)
  updateMemberOf(student)
})

on('setStudentUserId', ({ params, user }) => {
  const student = studentFor(user, params.id)
  // An id given earlier is kept, so repeating the request changes nothing. Trainee 7 would get
  // 507.
  student.sale_customer_id ||= 500 + student.id
  return { sale_customer_id: student.sale_customer_id, user_id: phoneUserIdOf(student) }
})

// Without void the handler would answer with the assigned flag.
on('addBlackUser', ({ params, user }) => void (studentFor(user, params.student_id).is_block = true))
on('delBlackUser', ({ params, user }) => void (studentFor(user, params.student_id).is_block = false))

on('changePeriod', ({ params, user }) => {
  const student = studentFor(user, params.id)
  // Keeps period_id and column_id in agreement: a trainee can move only between periods of their
  // own column.
  if (!sameId(periods().get(params.period_id).column_id, student.column_id)) refuse('营期不属于该栏目')
  student.period_id = asNumber(params.period_id)
})

on('getPharmacyCustomerService', ({ params, user }) => {
  requireStaffOf(user, params.pharmacy_id)
  const found = colleaguesIn(params.pharmacy_id).filter((colleague) =>
    matches(params.search, colleague[params.search_field || 'name']),
  )
  return paged(
    found.map(({ id, name, phone, team }) => ({ id, name, phone, share_name: team })),
    params,
  )
})

on('changeStudentManager', ({ params, user }) => {
  const student = studentFor(user, params.id)
  // The manager role must be held in this trainee's pharmacy; holding it in another one is not
  // enough. The roles are keyed by text, hence asText.
  const roles = user.rolesByPharmacy[asText(pharmacyIdOf(student))]
  if (!roles?.includes('manager')) forbidden()
  // The id is taken from the colleague found, not from the raw parameter, so it has the stored
  // form.
  student.service_id = colleagues().get(params.cs_id).id
  updateMemberOf(student)
})
