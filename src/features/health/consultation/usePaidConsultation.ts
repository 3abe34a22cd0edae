import { ref } from 'vue'
import type { Id } from '@/api/types/common'
import type { FamilyMember } from '@/api/types/family'
import { currentPharmacy } from '@/common/pharmacyStorage'
import { apiRequest, tryRequest } from '@/common/request'
import { useLeave } from '@/composables/useLeave'
import { usePageTimer } from '@/composables/usePageTimer'
import { openWebChat } from '@/features/messaging/webChat/openWebChat'
import { findPayment, pay } from '@/features/orders/payment/pay'
import { toast, toastSuccess } from '@/platform/feedback'
import { whileHere } from '@/platform/whileHere'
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
  const page = useLeave()

  /** The last payment that did not come through. It still may, if the customer goes back to WeChat. */
  let unpaid: { doctorId: string; visit: Visit } | undefined

  async function connect(visit: Visit) {
    const news = await whileHere(waitForPayment(visit.record_id, timers))
    if (news === 'unpaid') return toast('连接超时，请稍后重试')
    const isReady = news === 'paid' && (await whileHere(tryRequest('useConsultingRecord', { id: visit.record_id })))
    if (!isReady) return toast(NOT_CONNECTED)
    await openWebChat('paidConsultation', visit)
    toastSuccess('付费咨询成功')
  }

  async function payConsultation(doctorId: string, visit: Visit) {
    const paid = await pay({
      request: () => apiRequest('payConsultingRecord', { id: visit.record_id, method: 'wechat' }),
      isPaid: () => isRecordPaid(visit.record_id),
    })
    unpaid = paid ? undefined : { doctorId, visit }
    if (!paid) return

    markSeatPaid(doctorId, visit.seat_no)
    connecting.value = true
    await page
      .now(() => connect(visit))
      .finally(() => {
        connecting.value = false
        closeSheet()
      })
  }

  async function recallPayment({ doctorId, visit }: NonNullable<typeof unpaid>) {
    if (!(await findPayment(() => isRecordPaid(visit.record_id), 1))) return
    markSeatPaid(doctorId, visit.seat_no)
    unpaid = undefined
  }

  async function startPaidConsultation(member: FamilyMember) {
    // Read once: the sheet may be opened for another doctor before the answers are in.
    const { doctorId, seatNo } = sheet
    // Every attempt has a record of its own, so `pay` does not know of the last one.
    if (unpaid) await whileHere(recallPayment(unpaid))
    const { data } = await whileHere(
      apiRequest('createConsultingRecord', { family_member_id: member.id, doctor_id: doctorId }),
    )
    if (!data?.id) return toast(NOT_CONNECTED)

    const skill_group_id = currentPharmacy().skill_group_external_id ?? ''
    const visit = { seat_no: seatNo, record_id: data.id, skill_group_id }
    if (!isSeatPaid(doctorId, seatNo)) return payConsultation(doctorId, visit)
    await openWebChat('paidConsultation', visit)
    closeSheet()
  }

  return { connecting, startPaidConsultation }
}
