import { saveRestartSnapshot } from '@/common/appRestartPersist'
import { device } from '@/platform/device'
import { downloadFile } from '@/platform/http'
import { storage } from '@/platform/storage'
import { isUserHeld } from '@/store/leadAway'
import { ignore } from '@/utils/async'

const HTTP_OK = 200
const ANSWER_WAIT_MS = 60_000

/** A package is code that runs as the app, so it may not travel where others could swap it. */
const TRUSTED_ADDRESS = /^(https:\/\/|http:\/\/(127\.0\.0\.1|localhost|\[::1\])(:\d+)?\/)/i

/** Resolves with the downloaded file, or with undefined when there is none to install. */
export async function downloadPackage(url: string, onProgress: (percent: number) => void) {
  if (!TRUSTED_ADDRESS.test(url)) return undefined
  const answer = await downloadFile(url, onProgress).catch(ignore)
  return answer?.status === HTTP_OK ? answer.filePath : undefined
}

/** Like `downloadPackage`, but a package that was not installed is still there at the next launch. */
export async function downloadHotUpdate(url: string) {
  const kept = storage.get('hot_update_package')
  if (kept?.url === url) return kept.filePath
  if (!TRUSTED_ADDRESS.test(url)) return undefined
  const request = { url, header: {}, fileName: 'update.wgt', timeoutMs: ANSWER_WAIT_MS }
  const answer = await device.documents.download(request).finished.catch(ignore)
  if (answer?.status !== HTTP_OK || !answer.filePath) return undefined
  storage.set('hot_update_package', { url, filePath: answer.filePath })
  return answer.filePath
}

/**
 * "wgt" is a hot-update package, "apk" a full one. Rejects when the installation fails. The download may have taken
 * minutes; if a live or a call has begun meanwhile, the check at the next launch brings the update.
 */
export async function installAndRestart(filePath: string, kind: 'wgt' | 'apk') {
  if (isUserHeld()) return
  // A package that turns out to be broken must not come back at each launch.
  storage.remove('hot_update_package')
  await device.runtime.install(filePath)
  saveRestartSnapshot(kind)
  device.runtime.restart()
}
