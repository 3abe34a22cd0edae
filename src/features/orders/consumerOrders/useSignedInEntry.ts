import { onMounted } from 'vue'
import { isSignedIn } from '@/common/signIn'
import { useAppEvent } from '@/composables/useAppEvent'
import type { Detail } from './useDetail'

/** Loads a detail page now or, for a visitor, after the sign-in that `DetailFrame` offers. */
export function useSignedInEntry(detail: Detail<unknown>) {
  onMounted(() => {
    if (!detail.id() || isSignedIn()) return detail.load()
    detail.loading = false
  })
  useAppEvent('loginUpdata', detail.load)
}
