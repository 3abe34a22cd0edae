/*
 * Takes an export from the check to the saved file. A refused order ends in a toast; otherwise the
 * download races against a sleep, and the outcome is a path in `filePath` or a message. `busy.run`
 * wraps the whole course, so a second start during it is dropped.
 */
import { onScopeDispose, reactive, ref } from 'vue'
import { useBusy } from '@/composables/useBusy'
import { useLatest } from '@/composables/useLatest'
import { device } from '@/platform/device'
import { DeviceError } from '@/platform/device/DeviceError'
import type { DocumentDownload } from '@/platform/device/documents'
import { toast } from '@/platform/feedback'
import { sleep } from '@/utils/async'
import { exportRefusal, exportRequest, type ExportOrder } from './exportRequest'

const TIMEOUT_MS = 60_000

export const LONG_TOAST = { duration: 3000 }

/** Downloads one spreadsheet at a time. `filePath` is the finished file until the user has dealt with it. */
export function useExport() {
  const busy = useBusy()
  const filePath = ref('')
  const latest = useLatest()
  // Kept outside `fetchFile` so that disposing of the scope can abort it.
  let download: DocumentDownload | undefined

  async function fetchFile(order: ExportOrder) {
    const refusal = exportRefusal(order)
    if (refusal) return toast(refusal)

    const isHere = latest.begin()
    try {
      download = device.documents.download({ ...exportRequest(order), timeoutMs: TIMEOUT_MS })
      // The sleep yields nothing, so an empty `file` below means that time ran out.
      const file = await Promise.race([download.finished, sleep(TIMEOUT_MS)])
      if (!isHere()) return
      if (!file) download.abort()
      // A status other than 200 or a missing path gives '', which also clears the path of an
      // earlier export.
      filePath.value = (file?.status === 200 && file.filePath) || ''
      const problem = file ? '导出失败，请重试或缩小日期范围' : '导出超时，数据量过大请缩小日期范围'
      if (!filePath.value) toast(problem, LONG_TOAST)
    } catch (error) {
      if (isHere()) toast(`导出异常：${DeviceError.from(error).message}`, LONG_TOAST)
    }
  }

  onScopeDispose(() => download?.abort())

  return reactive({ busy, filePath, start: (order: ExportOrder) => busy.run(() => fetchFile(order)) })
}
