import { DeviceError } from '../device/DeviceError'
import type { Os, SystemService } from '../device/system'

function readOs(): Os | undefined {
  try {
    const { osName, platform, uniPlatform } = uni.getSystemInfoSync()
    const names = [osName, platform, uniPlatform].join().toLowerCase()
    // HarmonyOS first: some of its versions report another system's platform name.
    return (['harmony', 'android', 'ios'] as const).find((name) => names.includes(name))
  } catch {
    return undefined
  }
}

let os: Os | undefined

/** For whatever needs `plus`, which HarmonyOS does not have. `what` completes the sentence that the user is told. */
export function refuseOnHarmony(what: string) {
  if (system.os() === 'harmony') throw new DeviceError(`鸿蒙系统暂不支持${what}`, 'unavailable')
}

export const system: SystemService = {
  // A phone that does not name its system gets no system's special treatment.
  os: () => (os ??= readOs()) ?? 'web',
  origin: () => '',
  decodesPageQuery: false,
}
