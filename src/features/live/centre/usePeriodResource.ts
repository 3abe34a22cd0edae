import { watch } from 'vue'
import type { CampPeriod } from '@/api/types/course'
import { useResourceOnce } from '@/composables/useResource'

/** A resource of the chosen camp period. It is cleared as soon as another period is chosen. */
export function usePeriodResource<T>(
  choices: { period?: CampPeriod },
  fetch: (period: CampPeriod) => Promise<T | null | undefined>,
) {
  const resource = useResourceOnce(async () => choices.period && fetch(choices.period), { immediate: false })
  watch(() => choices.period, resource.reload, { flush: 'sync' })
  return resource
}
