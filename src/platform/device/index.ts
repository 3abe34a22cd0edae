import { implementation } from '@device'
import type { Device } from './Device'

/** The phone's services. The build picks the implementation: native, web or sandbox. */
export const device: Device = implementation
