import { ref } from 'vue'
import type { Id } from '@/api/types/common'
import type { ConsultationVisit } from '@/api/types/doctor'
import type { FamilyMember } from '@/api/types/family'
import { currentPharmacy } from '@/common/pharmacyStorage'
import { apiRequest, tryRequest } from '@/common/request'
import { useLeave } from '@/composables/useLeave'
import { openWebChat } from '@/features/messaging/webChat/openWebChat'
import { findPayment, pay } from '@/features/orders/payment/pay'
import { confirm, toast, toastSuccess } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { whileHere } from '@/platform/whileHere'
import { sameId } from '@/utils/loose'
import { isSeatPaid, markSeatPaid } from './paidSeat'
import { waitForPayment } from './waitForPayment'

const NOT_CONNECTED = '连接失败，请稍后重试'
const CONNECTED_ELSEWHERE = { title: '付费咨询成功', content: '是否现在进入与医生的对话？', confirmText: '进入' }

/**
 * What the customer is paying for at a doctor's seat, until its chat opens. The payment may arrive after they have left
 * the page or the app, so the next tap goes on with this record.
 */
const unopenedOf = (doctorId: string, seatNo: string) => storage.item('unopenedConsultation_', `${doctorId}_${seatNo}`)

async function isRecordPaid(id: Id) {
  const { data } = await apiRequest('getConsultingRecordDetail', { id, t: Date.now(), noMessage: true })
  return Boolean(data?.is_pay)
}

export function usePaidConsultation(sheet: { doctorId: string; seatNo: string }, closeSheet: () => void) {
  /** The sheet shows this wait itself, because each poll's answer would hide the app's loading overlay. */
  const connecting = ref(false)
  const page = useLeave()

  /** The customer has paid, so this goes on after they have left the page. */
  async function connect(doctorId: string, visit: ConsultationVisit) {
    const unopened = unopenedOf(doctorId, visit.seat_no)
    // A sign-out clears the record, and so does another tap that has opened the chat meanwhile.
    const isAwaited = () => sameId(unopened.get()?.visit.record_id, visit.record_id)

    const news = await waitForPayment(visit.record_id, isAwaited)
    if (news === 'given up') return
    if (news === 'unpaid') return toast('连接超时，请稍后重试')
    const isReady = news === 'paid' && (await tryRequest('useConsultingRecord', { id: visit.record_id }))
    if (!isReady) return toast(NOT_CONNECTED)

    unopened.remove()
    if (!page.isOnTop() && !(await confirm(CONNECTED_ELSEWHERE))) return
    await openWebChat('paidConsultation', visit)
    toastSuccess('付费咨询成功')
  }

  async function payConsultation(doctorId: string, visit: ConsultationVisit) {
    const { record_id } = visit
    const paid = await pay({
      request: () =>
        apiRequest('payConsultingRecord', { id: record_id, method: 'wechat' }).catch((error) => {
          // The server may take no more money for an old record, so the next tap makes a new one.
          unopenedOf(doctorId, visit.seat_no).remove()
          throw error
        }),
      isPaid: () => isRecordPaid(record_id),
    })
    if (!paid) return

    markSeatPaid(doctorId, visit.seat_no)
    connecting.value = true
    await connect(doctorId, visit).finally(() => {
      connecting.value = false
      closeSheet()
    })
  }

  async function startPaidConsultation(person: FamilyMember) {
    // Read once: the sheet may be opened for another doctor before the answers are in.
    const { doctorId, seatNo } = sheet
    const unopened = unopenedOf(doctorId, seatNo)
    const earlier = unopened.get()
    if (earlier && (await whileHere(findPayment(() => isRecordPaid(earlier.visit.record_id), 1)))) {
      markSeatPaid(doctorId, seatNo)
    }

    async function createVisit(): Promise<ConsultationVisit | undefined> {
      const { data } = await whileHere(
        apiRequest('createConsultingRecord', { family_member_id: person.id, doctor_id: doctorId }),
      )
      const skill_group_id = currentPharmacy().skill_group_external_id ?? ''
      return data?.id ? { seat_no: seatNo, record_id: data.id, skill_group_id } : undefined
    }

    const own = sameId(earlier?.member_id, person.id) ? earlier?.visit : undefined
    const visit = own ?? (await createVisit())
    if (!visit) return toast(NOT_CONNECTED)

    if (!isSeatPaid(doctorId, seatNo)) {
      unopened.set({ member_id: person.id, visit })
      return payConsultation(doctorId, visit)
    }
    if (own) await whileHere(tryRequest('useConsultingRecord', { id: own.record_id, noMessage: true }))
    unopened.remove()
    await openWebChat('paidConsultation', visit)
    closeSheet()
  }

  return { connecting, startPaidConsultation }
}
