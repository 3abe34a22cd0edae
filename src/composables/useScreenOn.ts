import { watch } from 'vue'
import { keepScreenOn } from '@/platform/screen'

/** For what the phone's own lock would cut short, such as a call. The screen stays on only while `isNeeded` holds. */
export function useScreenOn(isNeeded: () => boolean) {
  watch(isNeeded, (needed, _, onEnd) => needed && onEnd(keepScreenOn()), { immediate: true, flush: 'sync' })
}
