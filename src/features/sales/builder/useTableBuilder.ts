import { onScopeDispose, reactive, ref } from 'vue'
import type { Id } from '@/api/types/common'
import type { PersonChoice } from '@/api/types/family'
import type { HealthQuestion } from '@/api/types/healthQuestion'
import type { MemberRecord } from '@/api/types/member'
import type { PackageRecord } from '@/api/types/packages'
import { apiRequest } from '@/common/request'
import { useBusy } from '@/composables/useBusy'
import { deliveryAddressOf, trimmedAddress } from '@/features/account/address/deliveryAddress'
import { hasRx } from '@/features/archives/goods/goods'
import { createdId } from '@/features/archives/shareTable/runningTask'
import { tableAddress } from '@/features/archives/shareTable/shareTable'
import { useTableShare } from '@/features/archives/shareTable/useTableShare'
import { Relation } from '@/features/health/family/persons'
import { SalesPath } from '@/features/sales/paths'
import { toast } from '@/platform/feedback'
import { toPath } from '@/platform/navigation'
import { storage } from '@/platform/storage'
import { withLoading } from '@/platform/withLoading'
import { asNumber } from '@/utils/loose'
import { draftProblem, genderOf, type OrderDraft } from './builderRules'

/** The three steps in which a representative makes a health table for a member, and its sharing. */
export function useTableBuilder() {
  const step = ref<'package' | 'member' | 'questions'>('package')
  const goods = ref<PackageRecord>()
  const draft = reactive<OrderDraft>({
    memberId: 0,
    personId: 0,
    member: {},
    address: deliveryAddressOf(),
    price: 0,
    deposit: 0,
  })
  const share = useTableShare()
  const busy = useBusy()
  /** The chosen member's own address. Only a new one replaces what has been typed since. */
  let ownAddress = ''
  /** The answers, which outlive a step back. `asked` tells of which package, person and sex. */
  const questions = ref<HealthQuestion[]>([])
  let asked = ''
  /** Confirming the same answers again only reopens the share sheet. */
  let created: { id: Id; info_json: string } | undefined

  function choosePackage(chosen: PackageRecord) {
    goods.value = chosen
    draft.price = asNumber(chosen.price)
    if (!draft.pay_method)
      Object.assign(draft, { pay_method: chosen.pay_method ?? 'online', deposit: chosen.deposit ?? 0 })
    step.value = 'member'
  }

  function backToPackages() {
    Object.assign(draft, { price: 0, pay_method: 'online', deposit: 0 })
    step.value = 'package'
  }

  /** The title bar's arrow. The next package brings its own terms. */
  function stepBack() {
    if (busy.active) return
    if (step.value === 'member') draft.pay_method = undefined
    step.value = step.value === 'questions' ? 'member' : 'package'
  }

  function takeMember(choice: PersonChoice | MemberRecord) {
    if (!('drug_user' in choice)) return
    const memberId = asNumber(choice.user_id)
    const address = deliveryAddressOf(choice.address)
    const offered = Object.values(address).join('')
    const isAnother = draft.memberId !== 0 && draft.memberId !== memberId
    // An address that was entered before any member was chosen is the one of this order.
    const isEntered = draft.memberId === 0 && Object.values(draft.address).every((text) => text.trim())
    if (isAnother || (!isEntered && offered && offered !== ownAddress)) draft.address = address
    ownAddress = offered
    Object.assign(draft, { memberId, personId: asNumber(choice.drug_user) })
    Object.assign(draft, { member: choice.user_info, person: choice.drug_user_info ?? choice.user_info })
  }

  const chooseMember = (pharmacy_id: string) =>
    toPath(SalesPath.ownMembers, { pharmacy_id }, { answers: { selectMember: takeMember } })

  function toQuestions(chosen: PackageRecord) {
    const problem = draftProblem(draft, hasRx(chosen))
    if (problem) return toast(problem)
    created = undefined
    const next = [chosen.id, draft.memberId, draft.personId, genderOf(draft)].join()
    if (next !== asked) questions.value = []
    asked = next
    step.value = 'questions'
  }

  async function createAndShare(chosen: PackageRecord, info_json: string) {
    if (created?.info_json !== info_json) {
      const { memberId, personId, address, price, pay_method, deposit } = draft
      const body = {
        quote_id: chosen.id,
        quote_num: 1,
        quote_is_rx: hasRx(chosen),
        price,
        pay_method,
        deposit,
        sale_customer_id: memberId,
        family_member_id: personId,
        relation: Relation.family,
        info_json,
        address: tableAddress(trimmedAddress(address)),
      }
      const id = await createdId(withLoading(() => apiRequest('createdShare', body)))
      created = id ? { id, info_json } : undefined
    }
    if (created) share.open({ table_id: created.id })
  }

  // Also at the start: if the system closed the app, the text of an earlier member would still be there.
  storage.remove('pasteText')
  onScopeDispose(() => storage.remove('pasteText'))

  return {
    step,
    goods,
    draft,
    questions,
    share,
    busy,
    choosePackage,
    backToPackages,
    stepBack,
    chooseMember,
    toQuestions,
    finish: (chosen: PackageRecord, info_json: string) => busy.run(() => createAndShare(chosen, info_json)),
  }
}
