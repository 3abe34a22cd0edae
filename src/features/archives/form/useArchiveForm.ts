import { computed, reactive, ref, watch } from 'vue'
import type { ArchiveRecord } from '@/api/types/archive'
import type { FamilyMember, MedicationUser } from '@/api/types/family'
import { apiRequest } from '@/common/request'
import { useLeave } from '@/composables/useLeave'
import { useResource, useResourceOnce } from '@/composables/useResource'
import { useSubmit } from '@/composables/useSubmit'
import { readQuestions, readStoredSignData } from '@/features/health/questions/stored'
import { genderOfSex, readTemplate } from '@/features/health/questions/template'
import { fetchQuestionnaire } from '@/features/health/questions/useQuestionnaire'
import { useSignAnswers } from '@/features/health/questions/useSignAnswers'
import { ARCHIVE_DETAIL_PATH } from '@/features/health/records/archives'
import { alert, toast, toastSuccess } from '@/platform/feedback'
import { toPath } from '@/platform/navigation'
import { withLoading } from '@/platform/withLoading'
import { hasCode, ignoreApiError } from '@/utils/failure'
import type { OrderTarget } from '@/store/orderTargets'
import { asText, sameId } from '@/utils/loose'
import { changedAnswers, questionsKey, signDataOf, unanswered, validateQuestionnaire } from '../filing/questions'
import { DRAFT_ACTIONS, LEAVE_AFTER_MS, useArchiveSaving, type DraftAction } from '../filing/useArchiveSaving'
import { hasProducts } from '../list/archiveRows'
import { asMedicationUser, fetchPerson, openPersonChooser, withAge } from '../persons/persons'
import { orderFromArchive } from '../shareTable/orderFromArchive'
import { addressOf, buildShareTable } from '../shareTable/shareTable'
import { minimumProblem, PRICE_OF_OTHERS } from '../terms/priceTerms'
import type { OwnTarget } from '../wizard/run'
import type { ArchivePackageParams } from './params'
import { useArchiveDoctor } from './useArchiveDoctor'
import { useArchiveGoods } from './useArchiveGoods'
import { useArchiveReview, type ReviewHost } from './useArchiveReview'

type ArchiveTarget = OwnTarget<'createRecord'>
type FormAction = DraftAction | '下单' | '分享客户' | '审核'

const isEditable = ({ type }: ArchivePackageParams) => type === '修改' || type === '复制'

function actionsOf(archive: ArchiveRecord, params: ArchivePackageParams): readonly FormAction[] {
  if (isEditable(params)) return DRAFT_ACTIONS
  if (params.type !== '详情') return []
  if (params.role === '客服') return ['下单', '分享客户']
  return params.role === '医生' && archive.status !== 'approved' ? ['审核'] : []
}

/** Uses the order target's address only if the target is this archive's trainee; it may hold another. */
async function fetchDelivery({ student_id }: ArchiveRecord, { target }: ArchiveTarget) {
  if (!student_id) return { address: null }
  if (sameId(target.user.id, student_id)) return { address: addressOf(target) }
  const { data } = await apiRequest('getStudentDetail', { id: student_id })
  return data && { address: data.address }
}

/** A stored archive, to be read, changed, ordered from or reviewed. */
export function useArchiveForm(
  archive: ArchiveRecord,
  params: ArchivePackageParams,
  record: ArchiveTarget,
  host: ReviewHost,
) {
  const editable = isEditable(params)
  // The archive's own customer wins, since a link could name anyone and bring in another customer's family.
  const customerId = archive.user_id || params.phone_user_id
  const page = useLeave()
  const goods = useArchiveGoods(archive, record)
  const doctor = useArchiveDoctor(archive, record)
  const review = useArchiveReview(archive, host)
  const signData = useSignAnswers(readStoredSignData(archive.health_json))
  const questions = ref(readQuestions(archive.info_json))

  const person = useResourceOnce(async (): Promise<MedicationUser | null | undefined> => {
    const id = archive.family_member?.id
    if (!id) return {}
    const record = await fetchPerson(id)
    return record && withAge(record)
  })

  // An allergy or a pregnancy may have been noted while a draft was waiting, or since the archive of which this is a copy.
  // Or staff have withdrawn it for this archive alone, which only they can tell.
  watch(
    () => person.data,
    function bringUpToDate(record) {
      if (!editable || !record) return
      const list = signData.value
      signData.value = signDataOf(record, { person: {}, list })
      const changed = changedAnswers(list, signData.value).join('、')
      if (changed) void alert({ title: '请核对体征数据', content: `已按用药人资料更新：${changed}` })
    },
    { once: true },
  )

  const member = useResource(async () => {
    const id = archive.sale_customer?.id
    return id ? (await apiRequest('getMemberDetail', { id })).data : undefined
  })

  const delivery = useResource(async () => (editable ? fetchDelivery(archive, record) : { address: null }))

  /** All of these must have loaded before saving, or blanks would overwrite what is stored. */
  const parts = [goods.resource, person, delivery]
  const missing = computed(() => parts.filter(({ loading, data }) => !loading && !data))
  const loading = computed(() => parts.some((part) => part.loading))

  function priceProblem() {
    if (!goods.stored.quotes && !hasProducts(archive)) return ''
    const { minimum, salePrice } = goods.summary
    const { price } = goods.terms
    if (!price) return '一口价不能为0'
    return minimumProblem(price, minimum) || (goods.isOldPrice && price !== salePrice && PRICE_OF_OTHERS)
  }

  /** The customer confirms prescription medicines with an ID number, in a field that is locked for them. */
  const idCardProblem = () => goods.summary.hasRx && !person.data?.id_card && '用药人身份证不能为空'

  function savingProblem({ toDoctor }: { toDoctor: boolean }) {
    if (missing.value.length) return '加载失败，请重试'
    if (loading.value) return '加载中，请稍候'
    return validateQuestionnaire(questions) || (toDoctor && idCardProblem()) || priceProblem()
  }

  const saving = useArchiveSaving({
    stored: archive,
    async readPerson(options) {
      const record = await fetchPerson(person.data?.id, options)
      if (record) await takePerson(record)
    },
    check: savingProblem,
    reviewer: () => ({ doctorId: doctor.held.id, skillGroup: goods.resource.data?.skillGroup }),
    table(options) {
      const ids = { memberId: archive.sale_customer?.id, studentId: archive.student_id, doctorId: doctor.held.id }
      const health = { person: person.data ?? {}, questions: questions.value }
      const order = { combo: goods.combo, terms: goods.terms, address: delivery.data?.address }
      const stored = { signData: signData.value, ...goods.stored }
      return buildShareTable({ ...ids, ...health, ...order, archive: stored }, options)
    },
  })

  async function order() {
    const problem = priceProblem()
    if (problem) toast(problem)
    else await orderFromArchive({ ...archive, user_id: customerId })
  }

  async function shareToCustomer() {
    const { id } = archive
    if (!hasCode(await apiRequest('shareHealthRecordToCustomer', { id }), 200)) return
    await page.now(() => toPath(ARCHIVE_DETAIL_PATH, { id }))
    toastSuccess('分享客户成功')
  }

  const actions = { ...saving, 下单: order, 分享客户: shareToCustomer, 审核: review.open }

  const action = useSubmit<[FormAction]>({
    check: (label) => label !== '删除草稿' && !person.data?.is_manual && validateQuestionnaire(questions),
    async send(label) {
      // Nothing can be saved or ordered before the customer has named the person.
      const customerFirst = person.data?.is_manual && label !== '删除草稿' && label !== '审核'
      return Boolean(await actions[customerFirst ? '分享客户' : label]())
    },
    leaveAfterMs: LEAVE_AFTER_MS,
  })

  /** What was answered about each person, for when staff come back to them from another. */
  const kept: Pick<OrderTarget, 'questions' | 'signData'> = { questions: {}, signData: {} }

  /** No answer of another person may stay. A package has its own questions for each sex; else the stored ones remain. */
  async function takePerson(chosen: FamilyMember) {
    const { combo } = goods
    const last = person.data ?? archive.family_member ?? {}
    const lastKey = questionsKey({ combo, drugUser: last })
    kept.signData[asText(last.id)] = { person: last, list: signData.value }
    kept.questions[lastKey] = questions.value

    person.set(asMedicationUser(chosen))
    signData.value = signDataOf(chosen, kept.signData[asText(chosen.id)])
    const key = questionsKey({ combo, drugUser: chosen })
    if (key === lastKey) return
    questions.value = kept.questions[key] ?? unanswered(questions.value)
    if (kept.questions[key]) return
    const { id } = combo
    const template = id && (await withLoading(() => fetchQuestionnaire(id).catch(ignoreApiError)))
    const asked = template && chosen.sex && readTemplate(template, genderOfSex(chosen.sex))
    if (asked && asked.length && sameId(person.data?.id, chosen.id)) questions.value = asked
  }

  // The package pages work on the pharmacy of the order target.
  if (archive.pharmacy_id) record.SET_TARGET({ pharmacy: { id: archive.pharmacy_id, name: archive.pharmacy_name } })

  return reactive({
    editable,
    goods,
    doctor,
    review,
    signData,
    questions,
    member,
    action,
    labels: actionsOf(archive, params),
    person: computed(() => person.data ?? {}),
    personSource: person,
    incomplete: computed(() => missing.value.length > 0),
    retry: () => missing.value.forEach((part) => part.load()),
    changePerson: () =>
      openPersonChooser({ userId: customerId, hasRX: goods.summary.hasRx }, () => person.data?.id, takePerson),
  })
}
