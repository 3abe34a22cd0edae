/*
 * Answers the permission request with false and the registration id with an empty string, and
 * refuses the other calls.
 */
import { DeviceError } from '../device/DeviceError'
import type { PushService } from '../device/push'

/**
 * Throws at the call itself, so a `.catch` chained to the result would not run.
 */
function refuse(): never {
  throw new DeviceError('网页版不支持消息推送，请使用 App', 'unavailable')
}

export const push: PushService = {
  requestPermission: async () => false,
  setDebug: refuse,
  listen: refuse,
  start: refuse,
  registrationId: async () => '',
  setAlias: refuse,
  setMobileNumber: refuse,
  setTags: refuse,
  clearBadge: refuse,
  stop: refuse,
  resume: refuse,
}
