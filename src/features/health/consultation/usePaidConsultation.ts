import { ref } from 'vue'
import type { Id } from '@/api/types/common'
import type { ConsultationVisit } from '@/api/types/doctor'
import type { FamilyMember } from '@/api/types/family'
import { currentPharmacy } from '@/common/pharmacyStorage'
import { apiRequest, tryRequest } from '@/common/request'
import { useLeave } from '@/composables/useLeave'
import { openWebChat } from '@/features/messaging/webChat/openWebChat'
import { findPayment } from '@/features/orders/payment/pay'
import { REFUSED } from '@/features/orders/payment/refusal'
import { usePayment } from '@/features/orders/payment/usePayment'
import { confirm, toast, toastSuccess } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { whileHere } from '@/platform/whileHere'
import { withLoading } from '@/platform/withLoading'
import { isRefusal } from '@/utils/failure'
import { sameId } from '@/utils/loose'
import { isSeatPaid, markSeatPaid } from './paidSeat'
import { waitForPayment } from './waitForPayment'

const NOT_CONNECTED = '连接失败，请稍后重试'
const CONNECTED_ELSEWHERE = { title: '付费咨询成功', content: '是否现在进入与医生的对话？', confirmText: '进入' }

/** How long WeChat takes the money that the server has asked for. */
const PAYABLE_MS = 2 * 3_600_000

interface Asked {
  doctorId: string
  visit: ConsultationVisit
}

/**
 * What the customer has been asked to pay for last at a doctor's, until the chat stands open. The payment may arrive after
 * they have left the page or the app, so the next tap looks for it.
 */
const unopenedWith = (doctorId: string) => storage.item('unopenedConsultation_', doctorId)

async function isRecordPaid(id: Id) {
  const { data } = await apiRequest('getConsultingRecordDetail', { id, t: Date.now(), noMessage: true })
  return Boolean(data?.is_pay)
}

async function requestPayment({ doctorId, visit: { record_id } }: Asked) {
  const unopened = unopenedWith(doctorId)
  function notePayable(payable_until: number) {
    const noted = unopened.get()
    if (noted) unopened.set({ ...noted, payable_until })
  }
  try {
    const noMessageFor = [REFUSED]
    const answer = await apiRequest('payConsultingRecord', { id: record_id, method: 'app_wechat', noMessageFor })
    notePayable(Date.now() + PAYABLE_MS)
    return answer
  } catch (error) {
    if (isRefusal(error)) notePayable(0)
    throw error
  }
}

/** The noted consultation is used up once the chat stands open, since its page may leave again. */
async function enterChat({ doctorId, visit }: Asked) {
  const unopened = unopenedWith(doctorId)
  const noted = unopened.get()
  if (noted) unopened.set({ ...noted, entered: true })
  await openWebChat('paidConsultation', visit, unopened.remove)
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
  async function connect(paid: Asked) {
    const { doctorId, visit } = paid
    // A sign-out removes it, and another tap may have opened the chat meanwhile.
    function isAwaited() {
      const noted = unopenedWith(doctorId).get()
      return sameId(noted?.record_id, visit.record_id) && !noted?.entered
    }
    if (!isAwaited()) return

    markSeatPaid(doctorId, visit.seat_no)
    connecting.value = true
    try {
      const isSeen = await waitForPayment(() => isRecordPaid(visit.record_id), isAwaited)
      const isReady = isSeen && (await tryRequest('useConsultingRecord', { id: visit.record_id }))
      if (!isAwaited()) return
      if (!isReady) return toast(isSeen === false ? '连接超时，请稍后重试' : NOT_CONNECTED)

      if (!page.isOnTop() && !(await confirm(CONNECTED_ELSEWHERE))) return
      await enterChat(paid)
      toastSuccess('付费咨询成功')
    } finally {
      connecting.value = false
      closeSheet()
    }
  }

  /** Opens the chat if today's consultation is paid. Otherwise gives the record that is to be paid for. */
  async function openChatOrAsk(person: FamilyMember) {
    const { doctorId, seatNo } = sheet
    const last = unopenedWith(doctorId).get()
    const isPaid = last && (await whileHere(findPayment(() => isRecordPaid(last.record_id), 1)))
    if (isPaid) markSeatPaid(doctorId, seatNo)

    // While the server cannot say whether an old record is paid, a new one might take the money twice.
    const expiredBefore = isPaid === undefined ? 0 : Date.now()
    const goesOn = last && sameId(last.member_id, person.id) && (isPaid || last.payable_until > expiredBefore)
    const created = () => apiRequest('createConsultingRecord', { family_member_id: person.id, doctor_id: doctorId })
    const record_id = goesOn ? last.record_id : (await whileHere(created())).data?.id
    if (!record_id) return void toast(NOT_CONNECTED)

    const skill_group_id = currentPharmacy().skill_group_external_id ?? ''
    asked = { doctorId, visit: { seat_no: seatNo, record_id, skill_group_id } }
    if (!isSeatPaid(doctorId, seatNo)) {
      const payable_until = goesOn ? last.payable_until : 0
      unopenedWith(doctorId).set({ member_id: person.id, record_id, payable_until })
      return record_id
    }

    if (goesOn) await whileHere(tryRequest('useConsultingRecord', { id: record_id, noMessage: true }))
    await enterChat(asked)
    closeSheet()
  }

  async function startPaidConsultation(person: FamilyMember) {
    // Without a cover, the customer could open the sheet of another doctor, and WeChat would take the first one's fee.
    const record_id = await withLoading(() => openChatOrAsk(person))
    if (record_id) await payment.take(record_id)
  }

  return { connecting, startPaidConsultation }
}
