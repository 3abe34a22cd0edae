import { reactive, shallowRef } from 'vue'
import type { FamilyMember } from '@/api/types/family'
import { apiRequest } from '@/common/request'
import { useResource } from '@/composables/useResource'
import { chooseAction, toast } from '@/platform/feedback'
import { withLoading } from '@/platform/withLoading'
import { asList } from '@/utils/loose'

const OTHER = '换一位用药人'

export type OtherPerson = Partial<FamilyMember>

/** Stands for everybody who is not on record. */
export const NEW_PERSON: OtherPerson = {}

/**
 * For a form that shows a person on record, while its user may type another name. Only they know whether that is a
 * correction or somebody else, who is then `other`: their record if there is one, or `NEW_PERSON`. Call `settle` when the
 * name has been typed, and again before anything is sent.
 */
export function useNamedPerson(nameOnRecord: () => string | undefined, typedName: () => string) {
  const family = useResource(async () => asList((await apiRequest('familyMemberList', { noMessage: true })).data))
  const other = shallowRef<OtherPerson>()
  let corrected: string | undefined
  let question: Promise<string | undefined> | undefined

  /** Without the list, a relative on record would pass for somebody new, who has no illnesses. */
  async function knowsFamily() {
    if (!family.data) await withLoading(family.load)
    if (!family.data) toast('加载失败，请重试')
    return Boolean(family.data)
  }

  function take(person: OtherPerson | undefined, last: OtherPerson | undefined) {
    other.value = person
    if (person === last) return true
    toast('用药人已更换，请核对信息')
    return false
  }

  /** Resolves with false if the form now stands for another person than before, or if that was left undecided. */
  async function settle() {
    const recorded = nameOnRecord()?.trim()
    const name = typedName().trim()
    if (!recorded || !name) return true

    const last = other.value
    if (name === recorded || name === corrected) return take(undefined, last)
    if (!last) {
      // Leaving the field asks, and so may the button that was tapped to leave it.
      question ??= chooseAction([`更正“${recorded}”的姓名`, OTHER], { title: `“${name}”与“${recorded}”是同一人吗？` })
      const answer = await question
      question = undefined
      if (!answer) return false
      if (answer !== OTHER) {
        corrected = name
        return true
      }
    }
    if (!(await knowsFamily())) return false
    return take(family.data?.find((person) => person.name === name) ?? NEW_PERSON, last)
  }

  return reactive({ family, knowsFamily, other, settle })
}
