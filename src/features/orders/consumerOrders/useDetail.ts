import { reactive, toRef } from 'vue'
import { useResource } from '@/composables/useResource'
import { toast } from '@/platform/feedback'

interface DetailOptions<View> {
  id: () => string
  missingIdText: string
  /** Nobody has asked for an `unasked` load, so its failure is not told. */
  fetch: (id: string, options: { unasked: boolean }) => Promise<View>
  onFailure: (error: unknown) => unknown
}

export interface Detail<View> extends Pick<DetailOptions<View>, 'id' | 'missingIdText'> {
  view: View | undefined
  loading: boolean
  failed: boolean
  load: () => Promise<void>
  /** A load that the app makes in case something has changed. */
  recheck: () => Promise<void>
}

/** For `takeStep`: loads the record again, and tells whether it has become so. */
export const hasBecome =
  <View>(detail: Detail<View>, test: (view: View) => boolean) =>
  async () => {
    await detail.recheck()
    return Boolean(detail.view && test(detail.view))
  }

/** An order or an after-sale on screen, where it stays while it is loaded again. It starts in the loading look. */
export function useDetail<View>({ id, missingIdText, fetch, onFailure }: DetailOptions<View>): Detail<View> {
  let unasked = false
  const resource = useResource(async () => (id() ? fetch(id(), { unasked }) : void toast(missingIdText)), {
    immediate: false,
    onFailure: (error) => unasked || onFailure(error),
  })
  resource.loading = true

  function load(isUnasked: boolean) {
    unasked = isUnasked
    return resource.load()
  }

  return reactive({
    view: toRef(resource, 'data'),
    loading: toRef(resource, 'loading'),
    failed: toRef(resource, 'failed'),
    id,
    missingIdText,
    load: () => load(false),
    recheck: () => load(true),
  })
}
