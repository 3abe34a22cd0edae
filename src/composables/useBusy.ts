import { reactive, ref } from 'vue'
import { tellFailure } from '@/common/request/report'

/** Ignores a second tap while the first is at work. A failed request ends the task, and the user is told of it once. */
export function useBusy() {
  const active = ref(false)

  async function run<T>(task: () => Promise<T>): Promise<T | undefined> {
    if (active.value) return undefined
    active.value = true
    try {
      return await task()
    } catch (error) {
      return tellFailure(error)
    } finally {
      active.value = false
    }
  }

  return reactive({ active, run })
}
