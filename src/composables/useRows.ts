import { reactive, ref, shallowRef } from 'vue'
import { useLatest } from './useLatest'
import { toast } from '@/platform/feedback'
import { failureText, ignoreApiError } from '@/utils/failure'

/** A list that comes in one answer. A failure empties it, and is told in the server's words or else by `fallback`. */
export function useRows<Row>(fetch: () => Promise<Row[]>, fallback: string) {
  const rows = shallowRef<Row[]>([])
  const loading = ref(false)
  const latest = useLatest()

  async function load() {
    const isLatest = latest.begin()
    loading.value = true
    const fetched = await fetch().catch((error: unknown) => {
      ignoreApiError(error)
      if (isLatest()) toast(failureText(error, fallback))
      return []
    })
    if (!isLatest()) return
    rows.value = fetched
    loading.value = false
  }

  return reactive({ rows, loading, load })
}
