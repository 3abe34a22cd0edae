import { computed, reactive, ref } from 'vue'
import type { Id } from '@/api/types/common'
import type { ServiceAccount } from '@/api/types/sales'
import { apiRequest } from '@/common/request'
import { useResource } from '@/composables/useResource'
import { asList } from '@/utils/loose'

export interface StaffOption {
  /** The `phone_user_id`; empty for everybody. */
  id: Id
  name: string
}

const EVERYBODY: StaffOption = { id: '', name: '全部' }

/** Namesakes are told apart by the end of their phone numbers. An empty team leaves nothing to choose. */
function staffOptions(team: ServiceAccount[]): StaffOption[] {
  const options = team.flatMap(({ phone_user_id: id, name = '', phone = '' }) => {
    const hasNamesake = team.filter((other) => other.name === name).length > 1
    return id ? { id, name: hasNamesake ? `${name}（${phone.slice(-4)}）` : name } : []
  })
  return options.length ? [EVERYBODY, ...options] : []
}

/** The representative by whom a list is filtered. The team is loaded only for a user who is offered the choice. */
export function useStaffChoice(pharmacy_id: Id | undefined, { offered }: { offered: boolean }) {
  const team = useResource(async () => (await apiRequest('getServiceList', { pharmacy_id })).data, {
    immediate: offered,
  })
  return reactive({ team, options: computed(() => staffOptions(asList(team.data))), chosen: ref(EVERYBODY) })
}

export type StaffChoice = ReturnType<typeof useStaffChoice>
