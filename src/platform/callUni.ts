import { DeviceError } from './device/DeviceError'

interface Callbacks<T> {
  success: (result: T) => void
  fail: (failure: unknown) => void
}

/** Turns a call of the framework's callback style into a promise that rejects with a `DeviceError`. */
export function callUni<T = unknown>(start: (callbacks: Callbacks<T>) => unknown) {
  return new Promise<T>((resolve, reject) => {
    start({ success: resolve, fail: (failure) => reject(DeviceError.from(failure)) })
  })
}
