import { reactive, ref, type Ref } from 'vue'
import { unasked } from '@/common/request'
import { ignoreApiError } from '@/utils/failure'
import { useAppEvent } from './useAppEvent'
import { useLatest } from './useLatest'
import { useRenewal, type RenewalOptions } from './useRenewal'

/** What a view needs of a resource. */
export interface ResourceState<T> {
  data: T | undefined
  loading: boolean
  failed: boolean
  load(): unknown
}

interface ResourceOptions extends RenewalOptions {
  /** Load at once. */
  immediate?: boolean
  /** For a message of the page's own; a load that has been superseded reports nothing. */
  onFailure?: (error: unknown) => void
}

/** One thing that a screen loads, with its loading and failed states. The newest load wins; a failed one keeps the data. */
export function useResource<T>(
  fetch: () => Promise<T | null | undefined>,
  { immediate = true, onReturn, onFailure }: ResourceOptions = {},
) {
  const data = ref() as Ref<T | undefined>
  const loading = ref(false)
  const failed = ref(false)
  const latest = useLatest()
  let hasBegun = false

  async function run(isSilent: boolean) {
    const isLatest = latest.begin()
    hasBegun = true
    if (!isSilent) {
      loading.value = true
      failed.value = false
    }
    try {
      const result = (await (isSilent ? unasked(fetch) : fetch())) ?? undefined
      if (!isLatest()) return
      // An equal record stays the same object, so that what is open or chosen for it stays too.
      if (!isSilent || JSON.stringify(result) !== JSON.stringify(data.value)) data.value = result
      failed.value = false
    } catch (error) {
      if (isLatest() && !isSilent) {
        failed.value = true
        onFailure?.(error)
      }
      ignoreApiError(error)
    } finally {
      if (isLatest()) loading.value = false
    }
  }

  const load = () => run(false)

  /** Loads again what may have changed behind the user's back. That does not show, unless it overtakes a load that does. */
  async function renew() {
    if (hasBegun) await run(!loading.value)
  }

  /** Loads for another choice: what belonged to the old one goes at once. */
  function reload() {
    data.value = undefined
    return load()
  }

  /** Shows a record that came by another way, and drops the answer under way. */
  function set(value: T) {
    latest.cancel()
    hasBegun = true
    data.value = value
    loading.value = failed.value = false
  }

  // It may have failed for want of the sign-in.
  useAppEvent('loginUpdata', () => failed.value && load())
  if (immediate) void load()
  useRenewal(renew, { onReturn })
  return reactive({ data, loading, failed, load, reload, renew, set })
}

/**
 * A resource that loads again only when the page asks for it: for what fills a form, for a load that does more than read,
 * and for what the user has read and is about to judge.
 */
export const useResourceOnce = <T>(fetch: () => Promise<T | null | undefined>, options?: ResourceOptions) =>
  useResource(fetch, { ...options, onReturn: 'keep' })
