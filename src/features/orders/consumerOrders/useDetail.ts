import { reactive, ref, shallowRef } from 'vue'
import { useLatest } from '@/composables/useLatest'
import { toast } from '@/platform/feedback'
import { ignoreApiError } from '@/utils/failure'

interface LoadOptions {
  /** Keeps the content on screen meanwhile. */
  silent?: boolean
  /** The user has not asked for it, so its failure is not told. */
  unasked?: boolean
}

interface DetailOptions<View> {
  id: () => string
  missingIdText: string
  fetch: (id: string, options: LoadOptions) => Promise<View>
  onLoaded?: (view: View, options: LoadOptions) => unknown
  onFailure: (error: unknown, options: LoadOptions) => unknown
}

export interface Detail<View> extends Pick<DetailOptions<View>, 'id' | 'missingIdText'> {
  view: View | undefined
  loading: boolean
  failed: boolean
  load: () => Promise<void>
  /** A silent load. */
  refresh: () => Promise<void>
  /** A silent load that the app makes in case something has changed. */
  recheck: () => Promise<void>
}

/** For `takeStep`: loads the record again, and tells whether it has become so. */
export const hasBecome =
  <View>(detail: Detail<View>, test: (view: View) => boolean) =>
  async () => {
    await detail.recheck()
    return Boolean(detail.view && test(detail.view))
  }

/** An order or an after-sale on screen. It starts in the loading look; a failed load keeps the last view. */
export function useDetail<View>({ id, missingIdText, fetch, onLoaded, onFailure }: DetailOptions<View>): Detail<View> {
  const view = shallowRef<View>()
  const loading = ref(true)
  const failed = ref(false)
  const latest = useLatest()

  async function load(options: LoadOptions = {}) {
    const isLatest = latest.begin()
    if (!options.silent) loading.value = true
    failed.value = false
    try {
      if (!id()) return toast(missingIdText)
      const loaded = await fetch(id(), options)
      if (!isLatest()) return
      view.value = loaded
      await onLoaded?.(loaded, options)
    } catch (error) {
      ignoreApiError(error)
      if (!isLatest()) return
      failed.value = true
      if (!options.unasked) onFailure(error, options)
    } finally {
      if (isLatest()) loading.value = false
    }
  }

  return reactive({
    view,
    loading,
    failed,
    id,
    missingIdText,
    load: () => load(),
    refresh: () => load({ silent: true }),
    recheck: () => load({ silent: true, unasked: true }),
  })
}
