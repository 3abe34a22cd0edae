import { DeviceError } from '../device/DeviceError'

/** Stands for a service that only a phone has. */
export const unavailable = (service: string) => () =>
  Promise.reject(new DeviceError(`网页版不支持${service}，请使用 App`, 'unavailable'))
