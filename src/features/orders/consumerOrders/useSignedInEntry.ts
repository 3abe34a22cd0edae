import { onMounted } from 'vue'
import { isSignedIn } from '@/common/signIn'
import { useAppEvent } from '@/composables/useAppEvent'
import { usePageReturn } from '@/composables/usePageShow'
import { LOGIN_PATH, toPath } from '@/platform/navigation'
import type { Detail } from './useDetail'

/** Loads a detail page, by way of the login page where needed. `onReturn` runs at every other return to the page. */
export function useSignedInEntry(detail: Detail<unknown>, onReturn?: () => unknown) {
  let sentToLogin = false

  function enter() {
    sentToLogin = Boolean(detail.id()) && !isSignedIn()
    if (!sentToLogin) return detail.load()
    detail.loading = false
    return toPath(LOGIN_PATH, { back: 1 })
  }

  onMounted(enter)
  usePageReturn(() => (sentToLogin ? enter() : onReturn?.()))
  useAppEvent('loginUpdata', detail.load)
}
