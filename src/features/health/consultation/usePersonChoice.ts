import { computed, reactive, ref, watch } from 'vue'
import type { FamilyMember } from '@/api/types/family'
import { apiRequest } from '@/common/request'
import { useAppEvent } from '@/composables/useAppEvent'
import { useResource } from '@/composables/useResource'
import { toast } from '@/platform/feedback'
import { asList, sameId } from '@/utils/loose'
import { NEEDS_ID_CARD, type InquiryProduct } from './prescription'

const find = (persons: FamilyMember[], person?: FamilyMember) => persons.find(({ id }) => sameId(id, person?.id))

/** The medication persons on offer, loaded at every opening of the sheet and after one of them was added or edited. */
export function usePersonChoice(sheet: { show: boolean; info: InquiryProduct }) {
  const list = useResource(async () => asList((await apiRequest('familyMemberList')).data), { immediate: sheet.show })
  const isOffered = ({ id_card }: FamilyMember) => sheet.info.type !== 'RX' || Boolean(id_card)
  const offered = computed(() => list.data?.filter(isOffered))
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

  watch(
    () => list.data,
    (persons = []) => {
      const added = known && persons.filter((person) => !find(known ?? [], person)).pop()
      known = undefined
      chosen.value = added ? [added].find(isOffered) : (find(persons, chosen.value) ?? offered.value?.[0])
      if (added && !chosen.value) toast(NEEDS_ID_CARD)
    },
  )

  return reactive({ list, offered, chosen })
}
