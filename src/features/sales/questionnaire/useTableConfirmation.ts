/*
 * Takes a customer's health table from its last checks to a chat with a doctor or a skill group.
 * One tap runs `proceed`, which sends a guest to sign in; otherwise `order` confirms the table,
 * finds the group for the chat and places the prescription order, and the deposit or the chat
 * follows. Each finished step leaves its result in `done`, from which the next tap tells where to
 * go on.
 */
import { computed, reactive } from 'vue'
import type { Id } from '@/api/types/common'
import type { RecipeRecord } from '@/api/types/doctor'
import type { SkillGroup } from '@/api/types/medicine'
import { apiRequest } from '@/common/request'
import { isSignedIn } from '@/common/signIn'
import { useBusy } from '@/composables/useBusy'
import { useLeave } from '@/composables/useLeave'
import { openChatWithDoctor, openChatWithGroup } from '@/features/health/doctors/doctorChat'
import { skillGroupOfProduct } from '@/features/health/doctors/onlineDoctors'
import { Relation } from '@/features/health/family/persons'
import { useMedicinePayment } from '@/features/orders/medicineOrders/useMedicinePayment'
import { placeOrder } from '@/features/orders/placement/placeOrder'
import { confirm, toast } from '@/platform/feedback'
import { LOGIN_PATH, topPage, toPath } from '@/platform/navigation'
import { withLoading } from '@/platform/withLoading'
import { onRefusal } from '@/utils/failure'
import { asNumber } from '@/utils/loose'
import { confirmationOf, orderLinesOf } from './tableForm'
import { forgetTable, type UserQuestionnaireQuery } from './useTableEntry'
import type { HealthTable } from './useTableForm'

/**
 * Confirms the table, requests the prescription with its order, takes the intention deposit and opens the chat.
 * No step is made twice: another tap goes on from the first one that has not been finished.
 */
export function useTableConfirmation(table: HealthTable, query: UserQuestionnaireQuery) {
  const { form, info } = table
  const id = info.id ?? 0
  const busy = useBusy()
  const page = useLeave()
  // A missing key means that the step has yet to succeed. `routing` wraps its group because
  // finding none is a finished step too: a bare undefined would make `??=` search again on the
  // next tap.
  const done = reactive<{
    table?: { family_member_id?: Id; address_id?: Id }
    routing?: { group?: SkillGroup }
    recipe?: Partial<RecipeRecord>
    deposit?: boolean
  }>({})
  const owesDeposit = computed(() => form.pay_method === 'intention_deposit' && !done.deposit)

  // Resolves with undefined when the customer has to act first, so `done.table` stays unset and
  // the next tap starts here again. The name is settled before the checks, since settling may swap
  // the person whose fields they read. An empty reply becomes {} and still counts as confirmed.
  async function confirmTable() {
    if (!(await table.settleName())) return undefined
    const problem = table.problem()
    if (problem) return void toast(problem)
    if (!(await table.settleRelation())) return undefined
    if (!(await confirm({ content: '提交医生审核？' }))) return undefined

    const relation = await table.findRelation()
    const body = confirmationOf(id, { ...form, relation }, table.receiver, table.answers())
    const { name, id_card, address } = body
    // This makes the medication person the member.
    if (table.needsAddress && relation === Relation.self)
      await apiRequest('completeViper', { id, name, id_card, address })
    const { data } = await apiRequest('confirmShareTableInfo', body)
    // Reached only once the table is confirmed; a request that throws leaves the reminder in
    // place.
    forgetTable()
    return data ?? {}
  }

  // A doctor in the form needs no group. A quote id comes next, and only without one do the link's
  // own parameters name the group.
  async function findGroup() {
    if (form.doctor_id) return undefined
    if (asNumber(form.quote_id)) return skillGroupOfProduct(form.quote_id, { isPackage: true })
    return { id: query.skill_group_id ?? '', external_id: query.external_id }
  }

  async function requestPrescription(): Promise<Partial<RecipeRecord>> {
    const { family_member_id, address_id } = done.table ?? {}
    const { data } = await apiRequest('createdRecipe', {
      family_member_id,
      address_id: address_id || undefined,
      student_id: query.student,
      diagnosis: form.diagnosis,
      replenish: form.replenish,
      customer_info_id: Number(id),
      medicines: orderLinesOf(info),
    })
    return data ?? {}
  }

  // The deposit is marked before the chat opens, so if opening fails, another tap goes to the chat
  // and does not ask for payment again.
  const payment = useMedicinePayment(function finishDeposit() {
    done.deposit = true
    return enterChat()
  })

  async function payDeposit(orderId?: Id) {
    if (!orderId) return toast('缺失支付用order_id')
    await payment.take(orderId)
  }

  function openChat({ id: recipe_id, order_id }: Partial<RecipeRecord>) {
    const request = { recipe_id, order_id, member_id: done.table?.family_member_id }
    return form.doctor_id
      ? openChatWithDoctor(request, { id: form.doctor_id, seat_no: form.doctor_seat_no, source: 'getShareTableInfo' })
      : openChatWithGroup(request, done.routing?.group)
  }

  const enterChat = () => page.now(() => withLoading(() => openChat(done.recipe ?? {})))

  /** Under one cover, since a later request would cover the page that the user has gone on to. */
  async function order() {
    // Taken before the first await, so `placeOrder` gets the page on which the order began. It
    // hides the outer `page` of `useLeave` within this function.
    const page = topPage()
    done.table ??= await confirmTable()
    if (!done.table) return undefined
    done.routing ??= { group: await findGroup() }
    return (done.recipe ??= await placeOrder({
      // What the server refuses may be put right in the form, which is then confirmed again.
      send: () => requestPrescription().catch(onRefusal(() => (done.table = undefined))),
      list: 'medicine',
      page,
    }))
  }

  async function proceed() {
    if (!isSignedIn()) {
      const agreed = await confirm({ content: '请登录账户', confirmText: '去登录' })
      return agreed && toPath(LOGIN_PATH, { back: 1 })
    }

    const recipe = await withLoading(order)
    // The customer may have left while the order was being placed. Its result stays in `done`, but
    // neither payment nor chat opens over another page.
    if (!recipe || !page.isOnTop()) return
    await (owesDeposit.value ? payDeposit(recipe.order_id) : enterChat())
  }

  return reactive({
    busy: computed(() => busy.active),
    /** The form has been sent, so further edits would have no effect. */
    sent: computed(() => Boolean(done.table)),
    buttonText: computed(() => (owesDeposit.value ? `支付活动意向金 ${form.deposit} 元` : '确认以上信息')),
    proceed: () => busy.run(proceed),
  })
}
