/*
 * Refuses live streaming with one text, which `refusal` returns and `create` throws synchronously.
 */
import { DeviceError } from '../device/DeviceError'
import type { PusherService } from '../device/pusher'

const REFUSAL = '网页版不支持开播，请使用 App'

export const pusher: PusherService = {
  refusal: () => REFUSAL,
  create() {
    throw new DeviceError(REFUSAL, 'unavailable')
  },
}
