import { computed, reactive, ref, watch } from 'vue'
import type { DeliveryAddress } from '@/api/types/address'
import type { FamilyMember, MedicationUser } from '@/api/types/family'
import { apiRequest, tryRequest } from '@/common/request'
import { useSubmit } from '@/composables/useSubmit'
import { deliveryAddressOf } from '@/features/account/address/deliveryAddress'
import { fetchPersonsOf } from '@/features/health/family/fetchPersonsOf'
import { isOnRecord } from '@/features/health/family/onRecord'
import { Relation } from '@/features/health/family/persons'
import { alert, toast } from '@/platform/feedback'
import { toPath } from '@/platform/navigation'
import { whileHere } from '@/platform/whileHere'
import { ageFromIdCard, sexFromIdCard } from '@/utils/idCard'
import { asText, sameId, type LooseRecord } from '@/utils/loose'
import { validationRules } from '@/utils/validationRules'
import { hasRx } from '../goods/goods'
import { WizardPath } from '../paths'
import { openPersonChooser } from '../persons/persons'
import { addressProblem, isPersonToo, personFields, personProblem, receiverOf } from './recipient'
import { useRunTarget, type Run } from './run'

const LEFT_TO_CUSTOMER: MedicationUser = { is_manual: true, info_json: '', family_member_id: 0 }

/** Where the goods go and who takes them. */
export function useRecipientStep({ type, noProducts, customize }: Run) {
  const { target, write } = useRunTarget(type)
  const { user, combo } = target.value
  const needsIdCard = !noProducts && hasRx(combo)

  const address = ref(deliveryAddressOf(user.address))
  const person = reactive(personFields())
  /** The stored person whom the fields show; they are read-only then. */
  const storedPerson = ref<FamilyMember>()
  const leftToCustomer = ref(false)

  function take(chosen: FamilyMember) {
    storedPerson.value = chosen
    Object.assign(person, personFields(chosen))
  }

  async function preselect() {
    if (!user.user_id) return
    const answer = await tryRequest('getFamilyMemberRx', { user_id: user.user_id, is_rx: needsIdCard })
    // A recognised receiver stands for the person only until the customer's own is known.
    const isBlank = !person.gender && !person.age && !person.id_card && ['', address.value.name].includes(person.name)
    if (answer?.data?.id && !storedPerson.value && isBlank) take(answer.data)
  }

  let lastReceiver = personFields()

  function takeRecognised(found: Partial<DeliveryAddress>, answer: LooseRecord) {
    address.value = { ...address.value, ...found }
    if (storedPerson.value) return
    const receiver = receiverOf(answer, needsIdCard)
    if (isPersonToo(receiver, person, lastReceiver)) Object.assign(person, (lastReceiver = receiver))
  }

  const idCard = computed({
    get: () => person.id_card,
    set(typed) {
      const id_card = (person.id_card = typed.toUpperCase())
      if (!validationRules.idCard.validate(id_card)) return
      Object.assign(person, { gender: sexFromIdCard(id_card), age: asText(ageFromIdCard(id_card)) })
    },
  })

  async function saveAddress() {
    if (JSON.stringify(address.value) === JSON.stringify(deliveryAddressOf(user.address))) return true
    const id = user.sale_customer_id ?? 0
    const { name, phone } = address.value
    // A member without a name or phone number takes the receiver's.
    const changes = { address: { id, ...address.value }, ...(!user.name && { name }), ...(!user.phone && { phone }) }
    // The trainee's next order or archive starts from this record too.
    const saving = tryRequest('editViper', { id, ...changes }).then((saved) => saved && Object.assign(user, changes))
    if (await whileHere(saving)) return true
    await alert({ content: '地址信息更新失败，请重试' })
    await alert({ content: '地址更新失败' })
    return false
  }

  const ageTyped = () => (person.age ? Math.trunc(Number(person.age)) : undefined)

  /** Takes the typed person from the record, where a first answer that was lost may have left them, or adds them to it. */
  async function findOrAdd() {
    const persons = await fetchPersonsOf(user.user_id)
    const typed = { ...person, sex: person.gender }
    const found = persons.find(isOnRecord(typed))
    if (found) return take(found)

    // Who is on record without the typed ID number, or with another phone number, is added anew with the same health data.
    const { health_json, info_json } = persons.find(isOnRecord({ ...typed, phone: '', id_card: '' })) ?? {}
    const added = { ...typed, age: ageTyped() ?? null, relation: Relation.family, health_json, info_json }
    const { data } = await apiRequest('postFamilyMember', { id: '', ...added, user_id: user.user_id })
    if (data?.id) storedPerson.value = { id: data.id, name: person.name, health_json, info_json }
    else toast('操作失败，请重试')
  }

  async function savePerson(): Promise<MedicationUser | undefined> {
    // Without a customer, the server would add the person to the staff member's own family.
    if (!user.user_id) return void toast('用户ID不能为空')
    if (!storedPerson.value) await findOrAdd()
    const stored = storedPerson.value
    if (!stored) return undefined
    const { id, sex = person.gender } = stored
    await apiRequest('editFamilyMemberDefault', { id, is_default: true })
    return { is_manual: false, info_json: '', family_member_id: id, ...stored, sex, ...person, age: ageTyped() }
  }

  const next = useSubmit({
    check: () => addressProblem(address.value) || (!leftToCustomer.value && personProblem(person, needsIdCard)),
    async send() {
      const addressSaved = await saveAddress()
      // Once the user has left the page, the order target may belong to another trainee.
      const drugUser = leftToCustomer.value ? { ...LEFT_TO_CUSTOMER } : await whileHere(savePerson())
      if (!addressSaved || !drugUser) return
      write({ drugUser, address: { ...address.value } })
      await toPath(noProducts ? WizardPath.noProducts : WizardPath.packageShare, { type, customize })
    },
    leave: false,
  })

  const choosePerson = () =>
    openPersonChooser(
      { userId: user.user_id, name: user.name, phone: user.phone, hasRX: hasRx(combo) },
      () => storedPerson.value?.id,
      take,
    )

  // The last page may choose another person, whom this step then shows too.
  watch(
    () => target.value.drugUser,
    ({ id, name = '', ...fields }) => {
      if (!id) return
      leftToCustomer.value = false
      if (!sameId(id, storedPerson.value?.id)) take({ id, name, ...fields })
    },
  )
  void preselect()
  return reactive({
    address,
    person,
    idCard,
    storedPerson,
    leftToCustomer,
    needsIdCard,
    takeRecognised,
    choosePerson,
    next,
  })
}
