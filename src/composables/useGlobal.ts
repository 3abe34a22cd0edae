import { getCurrentInstance } from 'vue'
import type { apiRequest } from '@/common/request'

declare module 'vue' {
  interface ComponentCustomProperties {
    $api: typeof apiRequest
  }
}

/** The properties that the app puts on every component, for a component's set-up. */
export function useGlobal() {
  const instance = getCurrentInstance()?.proxy
  if (!instance) throw new Error('useGlobal works only while a component is being set up')
  return instance
}
