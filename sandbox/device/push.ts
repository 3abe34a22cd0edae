import type { PushListener, PushService } from '@/platform/device/push'
import { record } from './sheet'

const CONNECT_MS = 100

let listener: PushListener | undefined
let registrationId = ''
let waitingTap: unknown

const note = (call: string, payload?: object) => void record(`push.${call}`, payload)

/** A tap that comes before the app listens waits for that, as on a phone. */
export function tapNotification(payload: unknown) {
  if (listener) listener('onClickMessage', payload)
  else waitingTap = payload
}

/** It only records, and registers a moment after its start. Session storage "sandbox-denied" may refuse "notification". */
export const push: PushService = {
  async requestPermission() {
    note('requestPermission')
    return !sessionStorage.getItem('sandbox-denied')?.includes('notification')
  },

  setDebug: (enabled) => note('setDebug', { enabled }),

  listen(given) {
    listener = given
    if (waitingTap !== undefined) tapNotification(waitingTap)
  },

  start() {
    note('start')
    setTimeout(() => {
      registrationId = 'sandbox-registration'
      listener?.('onConnected')
    }, CONNECT_MS)
  },

  registrationId: async () => registrationId,
  setAlias: (sequence, alias) => note('setAlias', { sequence, alias }),
  setMobileNumber: (sequence, mobileNumber) => note('setMobileNumber', { sequence, mobileNumber }),
  setTags: (sequence, tags) => note('setTags', { sequence, tags }),
  clearBadge: () => note('clearBadge'),
  stop: () => note('stop'),
  resume: () => note('resume'),
}
