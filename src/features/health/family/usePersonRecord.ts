import { reactive, ref, watch } from 'vue'
import type { FamilyMember } from '@/api/types/family'
import { joinFields } from '@/common/changedMeanwhile'
import type { ApiCallOptions } from '@/common/request'
import { useResourceOnce } from '@/composables/useResource'
import { readSignData } from '@/features/health/questions/stored'
import { useSignData } from '@/features/health/questions/useSignData'
import { ignoreApiError } from '@/utils/failure'
import { fixedByIdCard, isVerified } from './personForm'

interface PersonSource<Form> {
  /** Left out for a new person. */
  fetch?: (options?: ApiCallOptions) => Promise<FamilyMember | null | undefined>
  formOf: (person?: Partial<FamilyMember>) => Form
  readAnswers?: typeof readSignData
}

/** A medication person in a form, with their sign data. */
export function usePersonRecord<Form extends Record<'id_card' | 'sex', string>>({
  fetch,
  formOf,
  readAnswers = readSignData,
}: PersonSource<Form>) {
  const form = reactive(formOf()) as Form
  /** The identity of a verified person cannot change. */
  const verified = ref(false)
  const signData = useSignData(() => form.sex, readAnswers)

  watch([() => form.id_card, () => form.sex], () => Object.assign(form, fixedByIdCard(form.id_card)))

  const stored = useResourceOnce(async (): Promise<Partial<FamilyMember> | undefined> => {
    if (!fetch) return {}
    const person = await fetch()
    if (!person) return undefined
    verified.value = isVerified(person)
    signData.adopt(person.health_json)
    Object.assign(form, formOf(person))
    return person
  })

  /**
   * What is to be saved. Customers and staff both keep the record, and neither must take back an allergy that the other has
   * just added: what the user has left alone goes out as others have left it since the form was opened.
   */
  async function read() {
    const opened = stored.data ?? {}
    const current = (await fetch?.({ noMessage: true }).catch(ignoreApiError)) ?? opened
    const questions = signData.questions.map((question) => {
      const [last, news] = [opened, current].map(({ health_json }) =>
        readAnswers(health_json).find((stored) => stored.question === question.question),
      )
      const answer = joinFields(question, last, news)
      const added = news?.input.filter((option) => ![...answer.input, ...(last?.input ?? [])].includes(option)) ?? []
      return { ...answer, input: [...answer.input, ...added] }
    })
    return { ...joinFields(form, formOf(opened), formOf(current)), health_json: JSON.stringify(questions) }
  }

  return { form, verified, signData, stored, read }
}
