import { ref } from 'vue'
import { getAppVersionInfo } from './appVersion'

/** The installed version with its code, as in "1.1.0（1102）". */
export function useVersionText({ prefix = '' } = {}) {
  const text = ref('')
  void getAppVersionInfo().then(({ version, versionCode }) => {
    text.value = `${version ? prefix + version : 'H5'}${versionCode ? `（${versionCode}）` : ''}`
  })
  return text
}
