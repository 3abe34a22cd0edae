/*
 * Takes a customer from booking a consultation through paying for it to using it, and stores
 * recipe requests and doctor reservations. A consultation starts unpaid and unused, the payment
 * callback marks it paid, and its use is refused until then. Two helpers tie the ids in a request
 * to the requesting user before the handlers rely on them.
 */
import type { OrderRecipeRequest } from '@/api/types/doctor'
import { notFound, refuse } from '../../core/answers'
import { on } from '../../core/rest'
import type { User } from '../../seed/account/users'
import { consultations, reservations } from '../../seed/health/consultations'
import { doctors } from '../../seed/health/doctors'
import { familyMembers } from '../../seed/health/family'
import { recipes } from '../../seed/health/recipes'
import { openPayment } from '../../seed/orders/payments'
import { now } from '../../seed/time'
import { orderOfRequest } from '../sales/recipeOrders'

/**
 * A missing person and somebody else's person end in the same refusal, so a returned id is one
 * that belongs to the user.
 */
function ownPersonId(id: unknown, user: User) {
  const person = familyMembers().find(id)
  return person?.userId === user.id ? person.id : refuse('用药人不存在')
}

function ownConsultation(id: unknown, user: User) {
  const record = consultations().get(id)
  return record.user_id === user.id ? record : notFound()
}

on('createdRecipe', ({ params, user }) => {
  const request = params as OrderRecipeRequest
  // Either medicines or a customer_info_id is enough. An empty medicines list counts as none,
  // because its length of 0 is falsy.
  if (!request.medicines?.length && !request.customer_info_id) refuse('请选择药品')
  // A doctor makes the request for the customer whose archive he is reading.
  const { id, userId } = familyMembers().get(
    user.is_doctor ? params.family_member_id : ownPersonId(params.family_member_id, user),
  )
  // Prepared before the insert, so that an error thrown here leaves no recipe behind. The order
  // itself needs the stored recipe and is placed in the return below; a doctor's request places
  // none and has an undefined order_id.
  const placeOrder = user.is_doctor ? undefined : orderOfRequest(request, user)
  // The request is spread first, so the person, owner, status and date set here win over fields of
  // the same name in it.
  const recipe = recipes().insert({
    ...request,
    family_member_id: id,
    user_id: userId,
    status: 'pending',
    date_created: now(),
  })
  return { ...recipe, order_id: placeOrder?.(recipe) }
})

on('createConsultingRecord', ({ params, user }) =>
  consultations().insert({
    user_id: user.id,
    doctor_id: doctors().get(params.doctor_id).id,
    family_member_id: ownPersonId(params.family_member_id, user),
    is_pay: false,
    is_used: false,
  }),
)

on('payConsultingRecord', ({ params, user }) => {
  const record = ownConsultation(params.id, user)
  if (record.is_pay) refuse('该咨询已支付')
  const { name, consult_fee } = doctors().get(record.doctor_id)
  const bill = { party: '栖禾互联网医院', amount: `¥${Number(consult_fee).toFixed(2)}`, subject: `${name}医生的问诊费` }
  // is_pay changes in the callback handed to openPayment, not when the bill is opened.
  return { wechat: openPayment(bill, () => (record.is_pay = true)) }
})

on('getConsultingRecordDetail', ({ params, user }) => ownConsultation(params.id, user))

on('useConsultingRecord', ({ params, user }) => {
  const record = ownConsultation(params.id, user)
  // The right side runs first: a paid record yields true, an unpaid one is refused before is_used
  // is written.
  record.is_used = record.is_pay || refuse('该咨询尚未支付')
})

on('addDoctorReservation', ({ params }) =>
  reservations().insert({ ...params, doctor_id: doctors().get(params.doctor_id).id }),
)
