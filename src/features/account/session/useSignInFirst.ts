import { onMounted, ref } from 'vue'
import { isSignedIn } from '@/common/signIn'
import { useAppEvent } from '@/composables/useAppEvent'
import type LoginModal from './components/LoginModal.vue'

/** Loads a page now and after every sign-in. Signed out, it opens the page's `LoginModal`, whose ref is `loginSheet`. */
export function useSignInFirst(load: () => unknown) {
  const loginSheet = ref<InstanceType<typeof LoginModal>>()

  if (isSignedIn()) load()
  else onMounted(() => loginSheet.value?.open())

  const stopReloading = useAppEvent('loginUpdata', () => {
    loginSheet.value?.close()
    load()
  })

  return { loginSheet, stopReloading }
}
