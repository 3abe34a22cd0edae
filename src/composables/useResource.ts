import { reactive, ref, type Ref } from 'vue'
import { ignoreApiError } from '@/utils/failure'
import { useAppEvent } from './useAppEvent'
import { useLatest } from './useLatest'

/** What a view needs of a resource. */
export interface ResourceState<T> {
  data: T | undefined
  loading: boolean
  failed: boolean
  load(): unknown
}

interface ResourceOptions {
  /** Load at once. */
  immediate?: boolean
  /** For a message of the page's own; a load that has been superseded reports nothing. */
  onFailure?: (error: unknown) => void
}

/** One thing that a screen loads, with its loading and failed states. The newest load wins; a failed one keeps the data. */
export function useResource<T>(
  fetch: () => Promise<T | null | undefined>,
  { immediate = true, onFailure }: ResourceOptions = {},
) {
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
      if (isLatest()) {
        failed.value = true
        onFailure?.(error)
      }
      ignoreApiError(error)
    } finally {
      if (isLatest()) loading.value = false
    }
  }

  /** Loads for another choice: what belonged to the old one goes at once. */
  function reload() {
    data.value = undefined
    return load()
  }

  /** Shows a record that came by another way, and drops the answer under way. */
  function set(value: T) {
    latest.cancel()
    data.value = value
    loading.value = failed.value = false
  }

  // It may have failed for want of the sign-in.
  useAppEvent('loginUpdata', () => failed.value && load())
  if (immediate) void load()
  return reactive({ data, loading, failed, load, reload, set })
}
