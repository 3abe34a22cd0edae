import { onMounted } from 'vue'
import { isSignedIn } from '@/common/signIn'
import { useAppEvent } from '@/composables/useAppEvent'

/**
 * Runs `start` once the page is drawn and again after every sign-in. A visitor who is signed out gets the login sheet
 * first: give the result to a `LoginModal` as its ref.
 */
export function useSignedInStart(start: () => unknown) {
  const loginSheet = ref<{ open(): void; close(): void }>()

  onMounted(() => (isSignedIn() ? start() : loginSheet.value?.open()))
  useAppEvent('loginUpdata', () => {
    if (!isSignedIn()) return
    loginSheet.value?.close()
    return start()
  })

  return loginSheet
}
