/*
 * Resolves with the shared client, which is imported statically here.
 */
import type { ImService } from '../device/im'
import { sharedImClient } from '../im/client'

export const im: ImService = {
  loadClient: async () => sharedImClient(),
}
