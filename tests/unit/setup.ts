import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, vi } from 'vitest'
import { createOfflineIm } from './offlineIm'
import { phone } from './phone'

vi.mock('@dcloudio/uni-app', () => ({
  onShow: (hook: () => unknown) => phone.pageHooks.show.push(hook),
  onHide: (hook: () => unknown) => phone.pageHooks.hide.push(hook),
}))

// The real client starts timers that never end. A test that is about it calls `vi.unmock`.
vi.mock(import('@/platform/im/client'), () => ({ sharedImClient: createOfflineIm }))

// Every unit test starts on a fresh phone with a fresh store.
beforeEach(() => {
  phone.reset()
  setActivePinia(createPinia())
})

afterEach(() => {
  vi.useRealTimers()
  phone.closeModals()
})
