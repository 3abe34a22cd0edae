import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, vi } from 'vitest'
import { phone } from './phone'

vi.mock('@dcloudio/uni-app', () => ({
  onShow: (hook: () => unknown) => phone.pageHooks.show.push(hook),
  onHide: (hook: () => unknown) => phone.pageHooks.hide.push(hook),
}))

// Every unit test starts on a fresh phone with a fresh store.
beforeEach(() => {
  phone.reset()
  setActivePinia(createPinia())
})

afterEach(() => {
  vi.useRealTimers()
  phone.closeModals()
})
