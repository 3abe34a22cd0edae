import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, vi } from 'vitest'
import { phone } from './phone'

// Every unit test starts on a fresh phone with a fresh store.
beforeEach(() => {
  phone.reset()
  setActivePinia(createPinia())
})

afterEach(() => {
  vi.useRealTimers()
  phone.closeModals()
})
