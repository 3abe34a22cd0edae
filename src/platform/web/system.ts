/*
 * Describes the browser as a system of its own, named `web`.
 */
import type { SystemService } from '../device/system'

export const system: SystemService = {
  os: () => 'web',
  // A non-empty origin also makes `windowSize` limit the width to its column.
  origin: () => globalThis.location?.origin ?? '',
  decodesPageQuery: true,
}
