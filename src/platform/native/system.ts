import type { Os, SystemService } from '../device/system'

function readOs(): Os {
  const { osName = '', platform = '', uniPlatform } = uni.getSystemInfoSync()
  const names = [osName, platform, uniPlatform].map((name) => name.toLowerCase())
  // HarmonyOS first: some of its versions report another system's platform name.
  if (names.some((name) => name.includes('harmony'))) return 'harmony'
  return names.includes('android') ? 'android' : 'ios'
}

let os: Os | undefined

export const system: SystemService = {
  os: () => (os ??= readOs()),
  origin: () => '',
  decodesPageQuery: false,
}
