import { reactive, ref, type Ref } from 'vue'
import { ignoreApiError } from '@/utils/failure'
import { useLatest } from './useLatest'

/** One thing that a screen loads, with its loading and failed states. The newest load wins; a failed one keeps the data. */
export function useResource<T>(fetch: () => Promise<T | null | undefined>, { immediate = true } = {}) {
  const data = ref() as Ref<T | undefined>
  const loading = ref(false)
  const failed = ref(false)
  const latest = useLatest()

  async function load() {
    const isLatest = latest.begin()
    loading.value = true
    failed.value = false
    try {
      const result = await fetch()
      if (isLatest()) data.value = result ?? undefined
    } catch (error) {
      if (isLatest()) failed.value = true
      ignoreApiError(error)
    } finally {
      if (isLatest()) loading.value = false
    }
  }

  /** Shows a record that came by another way, and drops the answer under way. */
  function set(value: T) {
    latest.cancel()
    data.value = value
    loading.value = failed.value = false
  }

  if (immediate) void load()
  return reactive({ data, loading, failed, load, set })
}
