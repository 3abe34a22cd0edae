import { computed, ref, watch, type Ref } from 'vue'
import type { Id } from '@/api/types/common'
import type { FamilyMember } from '@/api/types/family'
import type { HealthQuestion, SignQuestion } from '@/api/types/healthQuestion'
import type { ArchiveQuote } from '@/api/types/share'
import { apiRequest } from '@/common/request'
import { useResource } from '@/composables/useResource'
import { useSubmit } from '@/composables/useSubmit'
import { useSignAnswers } from '@/features/health/questions/useSignAnswers'
import { goBackOrHome, goBackTo, toPath } from '@/platform/navigation'
import { useUserStore } from '@/store/user'
import { asText } from '@/utils/loose'
import { WizardPath } from '../paths'
import { asMedicationUser, fetchPerson } from '../persons/persons'
import { createdId } from '../shareTable/runningTask'
import { addressOf, buildShareTable } from '../shareTable/shareTable'
import { useTableShare } from '../shareTable/useTableShare'
import { RunType, useRunTarget } from '../wizard/run'
import { questionsKey, signDataOf, validateQuestionnaire } from './questions'
import { LEAVE_AFTER_MS, useArchiveSaving, type DraftAction } from './useArchiveSaving'

export type FilingAction = DraftAction | '分享客户'

interface FilingOptions {
  type: string
  questions: Ref<HealthQuestion[]>
  /** Why nothing can be sent yet, such as questions that have to be loaded. */
  problem?: () => string
  /** The products of an archive. */
  goods: () => { customised: boolean; quotes: ArchiveQuote[] | null }
  skillGroup: () => Id | undefined
}

/** The wizard's last step, with a package or without: shares the target with the customer, or stores it as an archive. */
export function useFiling({ type, questions, problem, goods, skillGroup }: FilingOptions) {
  const { target, write } = useRunTarget(type)
  const person = computed(() => target.value.drugUser)
  const isOrder = type === RunType.order
  const signDataNow = () => signDataOf(person.value, target.value.signData[asText(person.value.id)])
  const signData = isOrder ? ref<SignQuestion[]>([]) : useSignAnswers(signDataNow())
  const share = useTableShare()
  let lastAction: FilingAction | undefined
  /** The table shared last. While it is open, sharing the same content again only reopens the share sheet. */
  let created: { id: Id; content: string } | undefined

  // The answers are kept for a step back, which closes this page, and for a person whom staff leave for another by mistake.
  watch(signData, function keep(list) {
    const kept = { person: person.value, list }
    write({ signData: { ...target.value.signData, [asText(person.value.id)]: kept } })
  })
  watch(questions, function keep(list) {
    if (list.length) write({ questions: { ...target.value.questions, [questionsKey(target.value)]: list } })
  })

  function takePerson(record: FamilyMember) {
    write({ drugUser: asMedicationUser(record) })
    signData.value = signDataNow()
  }

  /** An order shows the trainee's own name and phone; an archive shows those of their member record. */
  const customer = useResource(async () => {
    const { name, nickname, phone, sale_customer_id: id } = target.value.user
    if (isOrder) return { name: name || nickname, phone }
    return id ? (await apiRequest('getMemberDetail', { id })).data : undefined
  })

  function table(options: { toDoctor: boolean }) {
    const { combo, user, doctor } = target.value
    const archive = type === RunType.archive ? { signData: signData.value, ...goods() } : undefined
    const ids = { memberId: user.sale_customer_id, studentId: user.id, doctorId: doctor.id }
    const health = { person: person.value, questions: questions.value, archive }
    return buildShareTable({ combo, terms: combo, address: addressOf(target.value), ...ids, ...health }, options)
  }

  async function shareToCustomer(toDoctor: boolean) {
    const body = table({ toDoctor })
    const content = JSON.stringify(body)
    const same = created?.content === content ? created.id : undefined
    const id = await createdId(apiRequest('createShare', body), same)
    if (!id) return false
    created = { id, content }
    const { id: student, user_id: phone_user_id } = target.value.user
    const query = { student, phone_user_id, canModified: true, managerPhone: useUserStore().userPhone }
    share.open({ table_id: id, ...query })
    return false
  }

  const saving = useArchiveSaving({
    async readPerson(options) {
      const record = await fetchPerson(person.value.id, options)
      if (record) takePerson(record)
    },
    check: () => validateQuestionnaire(questions),
    table,
    reviewer: () => ({ doctorId: target.value.doctor.id, skillGroup: skillGroup() }),
    openList: () => toPath(WizardPath.archives, { currentStudent: target.value.user }),
  })

  const action = useSubmit<[FilingAction]>({
    check: (label) =>
      label !== '删除草稿' && (problem?.() || (!person.value.is_manual && validateQuestionnaire(questions))),
    send(label) {
      lastAction = label
      // An archive cannot be stored while the person is left for the customer to name.
      if (person.value.is_manual || label === '分享客户') return shareToCustomer(label === '分享医生')
      return saving[label]()
    },
    leave: () =>
      lastAction === '保存草稿' ? goBackTo(WizardPath.archives, { currentStudent: target.value.user }) : goBackOrHome(),
    leaveAfterMs: LEAVE_AFTER_MS,
  })

  return { person, customer, signData, share, action, takePerson }
}
