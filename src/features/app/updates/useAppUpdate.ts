import { reactive, ref } from 'vue'
import type { UpdateCheckAnswer } from '@/api/types/app'
import { useBusy } from '@/composables/useBusy'
import { useLeave } from '@/composables/useLeave'
import { device } from '@/platform/device'
import { toast } from '@/platform/feedback'
import { asRecord, firstText } from '@/utils/loose'
import { fetchRelease, getAppVersionInfo } from './appVersion'
import { openStorePage } from './storePage'

const loadPackages = () => import('./packages')

/**
 * The check for a newer version and the three ways to get it: a hot update, a full package, the store. A download that
 * ends on another page, where a restart would cost what the user types, leaves the update to the next launch.
 */
export function useAppUpdate() {
  const page = useLeave()
  const release = reactive<Partial<UpdateCheckAnswer>>({})
  const shown = ref(false)
  const downloading = ref(false)
  const progress = ref(0)
  const hotUpdating = useBusy()

  let fallbackVersion = 'H5'
  void getAppVersionInfo().then(({ version }) => (fallbackVersion = version))

  function show() {
    progress.value = 0
    shown.value = true
  }

  /** `force` is for a check that the user asked for. The server compares the versions. */
  async function check(force = false) {
    const platform = device.runtime.platform()
    const newest = await fetchRelease(fallbackVersion)
    if (!newest) return
    Object.assign(release, newest)

    if (!release.need_update) return
    if (platform === 'android' && release.hot_update && release.hot_update_pkg_url) {
      // The download may take minutes, so it must not cover the home page.
      toast('更新中...')
      // Only once: a restart in the middle of a second installation could leave half a package.
      await hotUpdating.run(hotUpdate)
    } else if (force || release.update_tips) show()
  }

  /** Installs the hot update. If that fails, the dialog offers the full update instead. */
  async function hotUpdate() {
    const { downloadHotUpdate, installAndRestart } = await loadPackages()
    const file = await downloadHotUpdate(release.hot_update_pkg_url ?? '')
    if (!file) return show()
    try {
      await page.now(() => installAndRestart(file, 'wgt'))
    } catch (error) {
      const { message, code } = asRecord(error)
      toast(`安装失败: ${firstText(message, code, String(error))}`)
      show()
    }
  }

  async function fullUpdate() {
    if (!release.download_url) return openStorePage()
    progress.value = 0
    downloading.value = true
    const { downloadPackage, installAndRestart } = await loadPackages()
    const file = await downloadPackage(release.download_url, (percent) => (progress.value = percent))
    downloading.value = false
    await page.now(() => (file ? installAndRestart(file, 'apk').catch(openStorePage) : openStorePage()))
  }

  return reactive({ release, shown, downloading, progress, check, fullUpdate })
}
