import { ref } from 'vue'
import type { Id } from '@/api/types/common'
import type { ConsultationVisit, UnopenedConsultation } from '@/api/types/doctor'
import type { FamilyMember } from '@/api/types/family'
import { currentPharmacy } from '@/common/pharmacyStorage'
import { apiRequest, tryRequest } from '@/common/request'
import { useLeave } from '@/composables/useLeave'
import { openWebChat } from '@/features/messaging/webChat/openWebChat'
import { findPayment, pay } from '@/features/orders/payment/pay'
import { PAYMENT_REFUSED } from '@/features/orders/payment/refusedPayment'
import { confirm, toast, toastSuccess } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { whileHere } from '@/platform/whileHere'
import { asList, asRecord, asText, sameId } from '@/utils/loose'
import { isSeatPaid, markSeatPaid } from './paidSeat'
import { waitForPayment } from './waitForPayment'

const NOT_CONNECTED = '连接失败，请稍后重试'
const CONNECTED_ELSEWHERE = { title: '付费咨询成功', content: '是否现在进入与医生的对话？', confirmText: '进入' }

/**
 * What the customer has been asked to pay for at a doctor's, one record a person, until a chat opens there. A payment may
 * arrive after they have left the page or the app, or asked for another person, so the next tap looks for it.
 */
const unopenedWith = (doctorId: string) => storage.item('unopenedConsultations_', doctorId)

/** The codes of the server's own faults begin with 5. */
const isRefusal = (error: unknown) => asText(asRecord(error).code).startsWith('4')

async function isRecordPaid(id: Id) {
  const { data } = await apiRequest('getConsultingRecordDetail', { id, t: Date.now(), noMessage: true })
  return Boolean(data?.is_pay)
}

export function usePaidConsultation(sheet: { doctorId: string; seatNo: string }, closeSheet: () => void) {
  /** The sheet shows this wait itself, because each poll's answer would hide the app's loading overlay. */
  const connecting = ref(false)
  const page = useLeave()

  async function payConsultation(doctorId: string, member_id: Id, visit: ConsultationVisit) {
    const { record_id, seat_no } = visit
    const unopened = unopenedWith(doctorId)
    const note = (state: UnopenedConsultation['state']) =>
      unopened.set([
        ...asList(unopened.get()).filter((other) => !sameId(other.member_id, member_id)),
        { state, member_id, record_id },
      ])
    // A sign-out removes it, and so does another tap that has opened the chat meanwhile.
    const isAwaited = () => asList(unopened.get()).some((noted) => sameId(noted.record_id, record_id))

    note('asked')

    const paid = await pay({
      bill: `consultation:${record_id}`,
      request: () =>
        apiRequest('payConsultingRecord', { id: record_id, method: 'wechat', noMessageFor: [PAYMENT_REFUSED] }).catch(
          (error) => {
            if (isRefusal(error) && isAwaited()) note('refused')
            throw error
          },
        ),
      isPaid: () => isRecordPaid(record_id),
    })
    if (!paid || !isAwaited()) return

    markSeatPaid(doctorId, seat_no)
    connecting.value = true
    await connect(doctorId, visit, isAwaited).finally(() => {
      connecting.value = false
      closeSheet()
    })
  }

  /** The customer has paid, so this goes on after they have left the page. */
  async function connect(doctorId: string, visit: ConsultationVisit, isAwaited: () => boolean) {
    const isSeen = await waitForPayment(() => isRecordPaid(visit.record_id), isAwaited)
    const isReady = isSeen && (await tryRequest('useConsultingRecord', { id: visit.record_id }))
    if (!isAwaited()) return
    if (!isReady) return toast(isSeen === false ? '连接超时，请稍后重试' : NOT_CONNECTED)

    unopenedWith(doctorId).remove()
    if (!page.isOnTop() && !(await confirm(CONNECTED_ELSEWHERE))) return
    await openWebChat('paidConsultation', visit)
    toastSuccess('付费咨询成功')
  }

  async function startPaidConsultation(person: FamilyMember) {
    // Read once: the sheet may be opened for another doctor before the answers are in.
    const { doctorId, seatNo } = sheet
    const lookUp = async (noted: UnopenedConsultation) => ({
      ...noted,
      isPaid: await findPayment(() => isRecordPaid(noted.record_id), 1),
    })
    const earlier = await whileHere(Promise.all(asList(unopenedWith(doctorId).get()).map(lookUp)))
    if (earlier.some(({ isPaid }) => isPaid)) markSeatPaid(doctorId, seatNo)

    async function createRecord() {
      const record = { family_member_id: person.id, doctor_id: doctorId }
      const { data } = await whileHere(apiRequest('createConsultingRecord', record))
      return data?.id
    }

    const own = earlier.find(({ member_id }) => sameId(member_id, person.id))
    const goesOn = own?.isPaid || own?.state === 'asked'
    const record_id = goesOn ? own?.record_id : await createRecord()
    if (!record_id) return toast(NOT_CONNECTED)

    const visit = { seat_no: seatNo, record_id, skill_group_id: currentPharmacy().skill_group_external_id ?? '' }
    if (!isSeatPaid(doctorId, seatNo)) return payConsultation(doctorId, person.id, visit)

    if (goesOn) await whileHere(tryRequest('useConsultingRecord', { id: record_id, noMessage: true }))
    unopenedWith(doctorId).remove()
    await openWebChat('paidConsultation', visit)
    closeSheet()
  }

  return { connecting, startPaidConsultation }
}
