import { reactive, ref, watch } from 'vue'
import type { FamilyMember } from '@/api/types/family'
import { apiRequest } from '@/common/request'
import { useAppEvent } from '@/composables/useAppEvent'
import { useResource } from '@/composables/useResource'
import { asList, sameId } from '@/utils/loose'
import { isRxProduct, type InquiryProduct } from './prescription'

const find = (persons: FamilyMember[], person?: FamilyMember) => persons.find(({ id }) => sameId(id, person?.id))

/**
 * The medication persons, loaded at every opening of the sheet and after one of them was added or edited. Somebody without
 * the ID number for a prescription medicine is among them: added anew, they would lose the allergies on record.
 */
export function usePersonChoice(sheet: { show: boolean; info: InquiryProduct }) {
  const list = useResource(async () => asList((await apiRequest('familyMemberList')).data), { immediate: sheet.show })
  const chosen = ref<FamilyMember>()
  /** Who was known before the customer added or edited somebody, until the list has been loaded since. */
  let known: FamilyMember[] | undefined

  watch(
    () => sheet.show,
    (show) => show && list.load(),
  )
  useAppEvent('updateInfo', () => {
    if (!sheet.show) return
    known ??= list.data ?? []
    return list.load()
  })

  const firstOf = (persons: FamilyMember[]) =>
    persons.find(({ id_card }) => id_card || !isRxProduct(sheet.info)) ?? persons[0]

  watch(
    () => list.data,
    (persons = []) => {
      const added = known && persons.filter((person) => !find(known ?? [], person)).pop()
      known = undefined
      chosen.value = added ?? find(persons, chosen.value) ?? firstOf(persons)
    },
  )

  return reactive({ list, chosen })
}
