/** The server picks the stream address by system. HarmonyOS also passes itself off as Android. */
export function getLivePlayerSystemForBindApi(userAgent: string) {
  if (/OpenHarmony|HarmonyOS/i.test(userAgent)) return 'harmony'
  if (userAgent.includes('Android') && /Harmony|ArkWeb|HUAWEI/i.test(userAgent)) return 'harmony'
  return /iPhone|iPad|iPod/i.test(userAgent) ? 'ios' : 'android'
}
