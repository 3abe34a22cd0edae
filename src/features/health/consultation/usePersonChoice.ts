import { reactive, ref, watch } from 'vue'
import type { FamilyMember } from '@/api/types/family'
import { apiRequest } from '@/common/request'
import { useAppEvent } from '@/composables/useAppEvent'
import { useResource } from '@/composables/useResource'
import { asList, sameId } from '@/utils/loose'
import type { InquiryProduct } from './prescription'

/** The medication persons on offer, loaded at every opening of the sheet and after one of them was edited. */
export function usePersonChoice(sheet: { show: boolean; info: InquiryProduct }) {
  const list = useResource(loadFamilyMembers, { immediate: sheet.show })
  const chosen = ref<FamilyMember>()

  async function loadFamilyMembers() {
    const { data } = await apiRequest('familyMemberList')
    return asList(data).filter((person) => sheet.info.type !== 'RX' || person.id_card)
  }

  const reloadWhileShown = () => sheet.show && list.load()
  watch(() => sheet.show, reloadWhileShown)
  useAppEvent('updateInfo', reloadWhileShown)
  watch(
    () => list.data,
    (persons) => (chosen.value = persons?.find(({ id }) => sameId(id, chosen.value?.id)) ?? persons?.[0]),
  )

  return reactive({ list, chosen })
}
