import { reactive, ref } from 'vue'
import { ignoreApiError } from '@/utils/failure'

/** Ignores a second tap while the first is at work. A failed request, of which the user has been told, ends the task. */
export function useBusy() {
  const active = ref(false)

  async function run<T>(task: () => Promise<T>): Promise<T | undefined> {
    if (active.value) return undefined
    active.value = true
    try {
      return await task()
    } catch (error) {
      return ignoreApiError(error)
    } finally {
      active.value = false
    }
  }

  return reactive({ active, run })
}
