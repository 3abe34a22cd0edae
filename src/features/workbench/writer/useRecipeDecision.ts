import { computed, reactive, ref } from 'vue'
import type { Id } from '@/api/types/common'
import type { ChatCardTag, RecipeDecision } from '@/api/types/workbench'
import { apiRequest, takeStep } from '@/common/request'
import { settings } from '@/common/settings'
import { useAppEvent } from '@/composables/useAppEvent'
import { useBusy } from '@/composables/useBusy'
import { cardPicture } from '@/features/messaging/webChat/cards'
import { alert, confirm, toastError } from '@/platform/feedback'
import { whileHere } from '@/platform/whileHere'
import { withLoading } from '@/platform/withLoading'
import { formatTime } from '@/utils/date'
import { isRefusal } from '@/utils/failure'
import { asNumber } from '@/utils/loose'
import { maskPhone } from '@/utils/phone'
import { echoToVisitor, postAgentCard } from '../console/bridge'
import { beforeNextChat } from '../console/nextChat'
import type { Seat } from '../console/useSeat'
import type { Prescription } from '../picture/layout'
import { usePrescriptionPicture } from '../picture/usePrescriptionPicture'
import { prescribedMedicines } from './sheet'
import type { RecipeDraft } from './useRecipe'

const REFUSED_TAG: ChatCardTag = { label: '处方已拒绝', url: '', focusIframe: '处方已拒绝', showRange: 'all' }

function prescriptionOf(draft: RecipeDraft, patient: Prescription['patient']): Prescription {
  const { id, isRx, diagnosis, advice, sheet } = draft
  const doctor = draft.doctor.data
  return {
    id,
    patient,
    isRx,
    diagnosis,
    advice,
    date: formatTime(new Date()),
    hospital: doctor?.hospital?.name ?? '',
    qcc: doctor?.qcc ?? '',
    rank: doctor?.rank ?? '',
    rows: sheet.rows.map(({ medicine, recipe_num, recipe_dosage }) => ({
      name: medicine.medicine_name ?? '',
      spec: medicine.spec ?? '',
      count: recipe_num,
      dosage: recipe_dosage,
    })),
  }
}

/** Approves or refuses the request, once, and reports it to the console. */
export function useRecipeDecision(seat: Seat, draft: RecipeDraft) {
  const picture = usePrescriptionPicture()
  const busy = useBusy()
  const accepted = ref(false)
  let mayBeStored = false
  const open = computed(() => draft.recipe.data?.status === 'pending' && !accepted.value)

  function readSheet() {
    const { id, diagnosis, advice, sheet } = draft
    return { id, seat_no: seat.seatId, info: diagnosis, advice, medicines: prescribedMedicines(sheet) }
  }

  /** A refusal means that a colleague was faster, unless an earlier try of this doctor's has got no answer. */
  async function isStored({ action, info }: RecipeDecision, failure: unknown) {
    mayBeStored ||= !isRefusal(failure)
    const { data } = await apiRequest('getRecipe', { id: asNumber(draft.id), noMessage: true })
    if (data && data.status !== 'pending') draft.recipe.set(data)
    return mayBeStored && data?.status === action && data.diagnosis === info
  }

  async function store(decision: RecipeDecision) {
    const { patient } = draft
    const { data } = await withLoading(async () => {
      // Another seat may have signed in within the same browser while the picture was on its way.
      await seat.signIn()
      return takeStep('setRecipe', decision, (failure) => isStored(decision, failure))
    })
    accepted.value = true
    draft.forgetDraft()

    // The console puts a card into the chat that it shows, which by now may be another customer's.
    if (seat.isChatOpen()) {
      postAgentCard({
        title: `${patient.data?.name ?? ''} ${patient.data?.sex ?? ''}`,
        sub_title: maskPhone(patient.data?.phone),
        img: cardPicture(settings.agentCardPictures.recipe[decision.action]),
        other_title_one: decision.info,
        target: '',
        ...(decision.action === 'rejected' && { tags: [REFUSED_TAG] }),
      })
    }
    const orderId = (data ?? draft.recipe.data)?.order_id
    void draft.recipe.load()
    return orderId
  }

  async function showOrder(orderId: Id | undefined) {
    if (orderId && (await echoToVisitor(seat.field?.uuid ?? '', `confirm_${orderId}`))) return
    void alert({ content: `处方${draft.id}已开好，但未能通知客户，请在对话中提醒客户查看订单` })
  }

  async function approve() {
    const [doctor, patient] = [draft.doctor.data, draft.patient.data]
    if (!doctor || !patient) return
    if (!draft.diagnosis.trim()) return toastError('请补充诊断')
    if (!(await whileHere(confirm({ content: '是否确认开处方？' })))) return

    // Take a copy: the sheet can still be edited by keyboard during the upload, and the stored text must match the
    // picture.
    const [written, drawn] = [readSheet(), prescriptionOf(draft, patient)]
    const stamps = { signature: doctor.signature, seal: doctor.hospital?.prescrip_seal }
    const recipe_image_id = await beforeNextChat(() =>
      withLoading(async () => {
        await seat.signIn()
        await draft.requireSamePatient()
        return picture.upload(drawn, stamps)
      }),
    )
    if (recipe_image_id) void showOrder(await store({ ...written, action: 'approved', recipe_image_id }))
  }

  async function refuse(reason: string) {
    if (!(await whileHere(confirm({ content: '是否拒绝开处方？' })))) return
    await store({ ...readSheet(), action: 'rejected', invalid_reason: reason.trim() })
  }

  // The customer may have told more since. Not during a decision: the page would turn away from the sheet being drawn.
  useAppEvent('chatReopened', () => busy.run(async () => draft.patient.load()))

  async function decide(task: () => Promise<unknown>) {
    if (!open.value) return
    await busy.run(task)
    if (!accepted.value) seat.tellUnsent(`处方${draft.id}`)
  }

  return reactive({
    open,
    canvasSize: computed(() => picture.canvasSize),
    approve: () => decide(approve),
    refuse: (reason: string) => decide(() => refuse(reason)),
  })
}
