import type { Os, SystemService } from '@/platform/device/system'
import { system as browser } from '@/platform/web/system'

/** The pose is chosen at /sandbox/ and kept outside the app's storage, which a sign-out clears. */
export const system: SystemService = {
  ...browser,
  os: () => (sessionStorage.getItem('sandbox-os') ?? 'android') as Os,
}
