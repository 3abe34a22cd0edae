import { isSignedIn } from '@/common/signIn'
import { useAppEvent } from '@/composables/useAppEvent'
import { useResource } from '@/composables/useResource'
import { toast } from '@/platform/feedback'

interface DetailOptions<View> {
  id: () => string
  missingIdText: string
  fetch: (id: string) => Promise<View>
  onFailure: (error: unknown) => unknown
}

export type Detail<View> = ReturnType<typeof useDetail<View>>

/** For `takeStep`: loads the record again, and tells whether it has become so. */
export const hasBecome =
  <View>(detail: Detail<View>, test: (view: View) => boolean) =>
  async () => {
    await detail.renew()
    return Boolean(detail.data && test(detail.data))
  }

/** An order or an after-sale on screen, loaded again at each return. It starts in the loading look. */
export function useDetail<View>({ id, missingIdText, fetch, onFailure }: DetailOptions<View>) {
  const resource = useResource(async () => (id() ? fetch(id()) : void toast(missingIdText)), {
    immediate: false,
    onReturn: 'load',
    onFailure,
  })
  resource.loading = true
  useAppEvent('loginUpdata', resource.load)

  /** Loads it now or, for a visitor, after the sign-in that `DetailFrame` offers. */
  function open() {
    if (!id() || isSignedIn()) void resource.load()
    else resource.loading = false
  }

  return Object.assign(resource, { id, missingIdText, open })
}
