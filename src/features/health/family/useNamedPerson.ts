import { reactive, shallowRef, watch } from 'vue'
import type { FamilyMember } from '@/api/types/family'
import { apiRequest } from '@/common/request'
import { useResource } from '@/composables/useResource'
import { alert, chooseAction, toast } from '@/platform/feedback'
import { withLoading } from '@/platform/withLoading'
import { asList } from '@/utils/loose'

const OTHER = '换一位用药人'

export type OtherPerson = Partial<FamilyMember>

/** Stands for everybody who is not on record. */
const NEW_PERSON: OtherPerson = {}

/**
 * For a form that shows a person on record, while its user may type another name. Only they know whether that is a
 * correction or somebody else, who is then `other`: their record if there is one, or `NEW_PERSON`. Call `settle` when the
 * name has been typed, and again before anything is sent.
 */
export function useNamedPerson(nameOnRecord: () => string | undefined, typedName: () => string) {
  const family = useResource(async () => asList((await apiRequest('familyMemberList', { noMessage: true })).data))
  const other = shallowRef<OtherPerson>()
  /** Holds until the user touches the name again, so that a wrong tap can be undone. */
  let correctedName: string | undefined
  watch(typedName, () => (correctedName = undefined), { flush: 'sync' })

  /** Without the list, a relative on record would pass for somebody new, who has no illnesses. */
  async function knowsFamily() {
    if (!family.data) await withLoading(family.load)
    if (!family.data) toast('加载失败，请重试')
    return Boolean(family.data)
  }

  /** Resolves with false if the form now stands for another person than before, as soon as the user knows it. */
  async function take(person: OtherPerson | undefined) {
    if (person === other.value) return true
    other.value = person
    await alert({ content: '用药人已更换，请核对信息' })
    return false
  }

  async function decide() {
    const name = typedName().trim()
    const own = nameOnRecord()?.trim()
    const shown = (other.value ? other.value.name : own)?.trim()
    if (!name || name === shown || name === correctedName) return true
    if (name === own) return take(undefined)

    if (shown) {
      const title = `“${name}”与“${shown}”是同一人吗？`
      const answer = await chooseAction([`更正“${shown}”的姓名`, OTHER], { title })
      if (answer && answer !== OTHER) correctedName = name
      if (answer !== OTHER) return Boolean(answer)
    }
    if (!(await knowsFamily())) return false
    const namesakes = asList(family.data).filter((person) => person.name === name)
    const known = namesakes.find(({ health_json }) => health_json) ?? namesakes[0]
    return take(known ?? (own ? NEW_PERSON : undefined))
  }

  let settling: Promise<boolean> | undefined

  /**
   * Resolves with false if the form now stands for another person than before, or if that was left undecided. Leaving the
   * field settles the name, and so may the button that was tapped to leave it: both share one question and its outcome.
   */
  const settle = () => (settling ??= decide().finally(() => (settling = undefined)))

  return reactive({ family, knowsFamily, other, take, settle })
}
