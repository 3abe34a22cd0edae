import { reactive, toRef } from 'vue'
import { useResource } from '@/composables/useResource'
import { toast } from '@/platform/feedback'

interface DetailOptions<View> {
  id: () => string
  missingIdText: string
  fetch: (id: string) => Promise<View>
  onFailure: (error: unknown) => unknown
}

export interface Detail<View> extends Pick<DetailOptions<View>, 'id' | 'missingIdText'> {
  view: View | undefined
  loading: boolean
  failed: boolean
  load: () => Promise<void>
  renew: () => Promise<void>
}

/** For `takeStep`: loads the record again, and tells whether it has become so. */
export const hasBecome =
  <View>(detail: Detail<View>, test: (view: View) => boolean) =>
  async () => {
    await detail.renew()
    return Boolean(detail.view && test(detail.view))
  }

/** An order or an after-sale on screen, loaded again at each return. It starts in the loading look. */
export function useDetail<View>({ id, missingIdText, fetch, onFailure }: DetailOptions<View>): Detail<View> {
  const resource = useResource(async () => (id() ? fetch(id()) : void toast(missingIdText)), {
    immediate: false,
    onReturn: 'load',
    onFailure,
  })
  resource.loading = true

  return reactive({
    view: toRef(resource, 'data'),
    loading: toRef(resource, 'loading'),
    failed: toRef(resource, 'failed'),
    id,
    missingIdText,
    load: resource.load,
    renew: resource.renew,
  })
}
