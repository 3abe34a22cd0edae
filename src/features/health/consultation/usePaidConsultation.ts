import { ref } from 'vue'
import type { Id } from '@/api/types/common'
import type { FamilyMember } from '@/api/types/family'
import { currentPharmacy } from '@/common/pharmacyStorage'
import { apiRequest, tryRequest } from '@/common/request'
import { usePageTimer } from '@/composables/usePageTimer'
import { openWebChat } from '@/features/messaging/webChat/openWebChat'
import { payWithWechat, unpaidText } from '@/features/orders/payment/payWithWechat'
import { explainRefusedPayment } from '@/features/orders/payment/refusedPayment'
import { toast, toastSuccess } from '@/platform/feedback'
import { isSeatPaid, markSeatPaid } from './paidSeat'
import { waitForPayment } from './waitForPayment'

/** What the paid chat is opened with. */
interface Visit {
  seat_no: string
  record_id: Id
  skill_group_id: Id
}

const NOT_CONNECTED = '连接失败，请稍后重试'

async function isRecordPaid(id: Id) {
  const { data } = await apiRequest('getConsultingRecordDetail', { id, t: Date.now(), noMessage: true })
  return Boolean(data?.is_pay)
}

export function usePaidConsultation(sheet: { doctorId: string; seatNo: string }, closeSheet: () => void) {
  /** The sheet shows this wait itself, because each poll's answer would hide the app's loading overlay. */
  const connecting = ref(false)
  const timers = usePageTimer()

  async function connect(visit: Visit) {
    const news = await waitForPayment(visit.record_id, timers)
    if (news === 'unpaid') return toast('连接超时，请稍后重试')
    const isReady = news === 'paid' && (await tryRequest('useConsultingRecord', { id: visit.record_id }))
    if (!isReady) return toast(NOT_CONNECTED)
    await openWebChat('paidConsultation', visit)
    toastSuccess('付费咨询成功')
  }

  async function payConsultation(doctorId: string, visit: Visit) {
    const answer = await apiRequest('payConsultingRecord', { id: visit.record_id, method: 'wechat' }).catch(
      explainRefusedPayment,
    )
    if (!answer) return
    const outcome = await payWithWechat(answer.data?.wechat, () => isRecordPaid(visit.record_id))
    if (outcome !== 'success') return toast(unpaidText(outcome))

    markSeatPaid(doctorId, visit.seat_no)
    connecting.value = true
    await connect(visit)
    connecting.value = false
    closeSheet()
  }

  async function startPaidConsultation(member: FamilyMember) {
    // Read once: the sheet may be opened for another doctor before the answers are in.
    const { doctorId, seatNo } = sheet
    const { data } = await apiRequest('createConsultingRecord', { family_member_id: member.id, doctor_id: doctorId })
    if (!data?.id) return toast(NOT_CONNECTED)

    const skill_group_id = currentPharmacy().skill_group_external_id ?? ''
    const visit = { seat_no: seatNo, record_id: data.id, skill_group_id }
    if (!isSeatPaid(doctorId, seatNo)) return payConsultation(doctorId, visit)
    await openWebChat('paidConsultation', visit)
    closeSheet()
  }

  return { connecting, startPaidConsultation }
}
