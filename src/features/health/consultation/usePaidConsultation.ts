import { ref } from 'vue'
import type { Id } from '@/api/types/common'
import type { ConsultationVisit, UnopenedConsultation } from '@/api/types/doctor'
import type { FamilyMember } from '@/api/types/family'
import { currentPharmacy } from '@/common/pharmacyStorage'
import { apiRequest, tryRequest } from '@/common/request'
import { useLeave } from '@/composables/useLeave'
import { openWebChat } from '@/features/messaging/webChat/openWebChat'
import { findPayment } from '@/features/orders/payment/pay'
import { REFUSED } from '@/features/orders/payment/refusal'
import { usePayment } from '@/features/orders/payment/usePayment'
import { confirm, toast, toastSuccess } from '@/platform/feedback'
import { whileHere } from '@/platform/whileHere'
import { withLoading } from '@/platform/withLoading'
import { isRefusal } from '@/utils/failure'
import { sameId } from '@/utils/loose'
import { isSeatPaid, markSeatPaid } from './paidSeat'
import { unopenedWith } from './unopened'
import { waitForPayment } from './waitForPayment'

const NOT_CONNECTED = '连接失败，请稍后重试'
const CONNECTED_ELSEWHERE = { title: '付费咨询成功', content: '是否现在进入与医生的对话？', confirmText: '进入' }

/** How long WeChat takes the money that the server has asked for. */
const PAYABLE_MS = 2 * 3_600_000

interface Asked {
  doctorId: string
  member_id: Id
  visit: ConsultationVisit
}

async function isRecordPaid(id: Id) {
  const { data } = await apiRequest('getConsultingRecordDetail', { id, t: Date.now(), noMessage: true })
  return Boolean(data?.is_pay)
}

async function requestPayment({ doctorId, member_id, visit: { record_id } }: Asked) {
  const unopened = unopenedWith(doctorId)
  const notePayable = (payable_until: number) =>
    unopened.has(record_id) && unopened.note({ member_id, record_id, payable_until })
  try {
    const noMessageFor = [REFUSED]
    const answer = await apiRequest('payConsultingRecord', { id: record_id, method: 'wechat', noMessageFor })
    notePayable(Date.now() + PAYABLE_MS)
    return answer
  } catch (error) {
    if (isRefusal(error)) notePayable(0)
    throw error
  }
}

export function usePaidConsultation(sheet: { doctorId: string; seatNo: string }, closeSheet: () => void) {
  /** The sheet shows this wait itself: the customer may be on another page by then, which `withLoading` would cover. */
  const connecting = ref(false)
  const page = useLeave()
  /** What the customer has been asked to pay for last. */
  let asked: Asked

  const payment = usePayment(
    (id) => ({
      bill: `consultation:${id}`,
      request: () => requestPayment(asked),
      isPaid: () => isRecordPaid(id),
    }),
    () => connect(asked),
  )

  /** The customer has paid, so this goes on after they have left the page. */
  async function connect({ doctorId, member_id, visit }: Asked) {
    const unopened = unopenedWith(doctorId)
    // A sign-out removes it, and so does another tap that has opened the chat meanwhile.
    const isAwaited = () => unopened.has(visit.record_id)
    if (!isAwaited()) return

    markSeatPaid(doctorId, visit.seat_no, visit.record_id)
    connecting.value = true
    try {
      const isSeen = await waitForPayment(() => isRecordPaid(visit.record_id), isAwaited)
      const isReady = isSeen && (await tryRequest('useConsultingRecord', { id: visit.record_id }))
      if (!isAwaited()) return
      if (!isReady) return toast(isSeen === false ? '连接超时，请稍后重试' : NOT_CONNECTED)

      const useUp = unopened.enter(member_id)
      if (!page.isOnTop() && !(await confirm(CONNECTED_ELSEWHERE))) return
      await openWebChat('paidConsultation', visit, useUp)
      toastSuccess('付费咨询成功')
    } finally {
      connecting.value = false
      closeSheet()
    }
  }

  /** Opens the chat if today's consultation is paid. Otherwise gives the record that is to be paid for. */
  async function openChatOrAsk(person: FamilyMember) {
    const { doctorId, seatNo } = sheet
    const unopened = unopenedWith(doctorId)
    const lookUp = async (noted: UnopenedConsultation) => ({
      ...noted,
      isPaid: await findPayment(() => isRecordPaid(noted.record_id), 1),
    })
    const earlier = await whileHere(Promise.all(unopened.list().map(lookUp)))
    const own = earlier.find(({ member_id }) => sameId(member_id, person.id))
    const paid = own?.isPaid ? own : earlier.find(({ isPaid }) => isPaid)
    if (paid && !isSeatPaid(doctorId, seatNo)) markSeatPaid(doctorId, seatNo, paid.record_id)

    async function createRecord() {
      const { data } = await whileHere(
        apiRequest('createConsultingRecord', { family_member_id: person.id, doctor_id: doctorId }),
      )
      return data?.id
    }

    // While the server cannot say whether an old record is paid, a new one might take the money twice.
    const expiredBefore = own?.isPaid === undefined ? 0 : Date.now()
    const goesOn = own && (own.isPaid || own.payable_until > expiredBefore)
    const record_id = goesOn ? own.record_id : await createRecord()
    if (!record_id) return void toast(NOT_CONNECTED)

    const visit = { seat_no: seatNo, record_id, skill_group_id: currentPharmacy().skill_group_external_id ?? '' }
    if (!isSeatPaid(doctorId, seatNo)) {
      unopened.note({ member_id: person.id, record_id, payable_until: goesOn ? own.payable_until : 0 })
      asked = { doctorId, member_id: person.id, visit }
      return record_id
    }

    if (goesOn) await whileHere(tryRequest('useConsultingRecord', { id: record_id, noMessage: true }))
    await openWebChat('paidConsultation', visit, unopened.enter(person.id))
    closeSheet()
  }

  async function startPaidConsultation(person: FamilyMember) {
    // Without a cover, the customer could open the sheet of another doctor, and WeChat would take the first one's fee.
    const record_id = await withLoading(() => openChatOrAsk(person))
    if (record_id) await payment.take(record_id)
  }

  return { connecting, startPaidConsultation }
}
