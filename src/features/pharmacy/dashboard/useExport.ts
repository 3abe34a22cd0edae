import { onScopeDispose, reactive, ref } from 'vue'
import { useLatest } from '@/composables/useLatest'
import { usePageTimer } from '@/composables/usePageTimer'
import { device } from '@/platform/device'
import { DeviceError } from '@/platform/device/DeviceError'
import type { DocumentDownload } from '@/platform/device/documents'
import { toast } from '@/platform/feedback'
import { exportRefusal, exportRequest, type ExportOrder } from './exportRequest'

const TIMEOUT_MS = 60_000

export const LONG_TOAST = { duration: 3000 }

/** Downloads one spreadsheet at a time. `filePath` is the finished file until the user has dealt with it. */
export function useExport() {
  const busy = ref(false)
  const filePath = ref('')
  const timers = usePageTimer()
  const latest = useLatest()
  let download: DocumentDownload | undefined

  function end(problem?: string) {
    latest.cancel()
    timers.clear()
    busy.value = false
    download = undefined
    if (problem) toast(problem, LONG_TOAST)
  }

  function giveUp() {
    const running = download
    end('导出超时，数据量过大请缩小日期范围')
    running?.abort()
  }

  async function start(order: ExportOrder) {
    if (busy.value) return
    const refusal = exportRefusal(order)
    if (refusal) return toast(refusal)

    const isAwaited = latest.begin()
    busy.value = true
    timers.after(TIMEOUT_MS, giveUp)
    try {
      download = device.documents.download({ ...exportRequest(order), timeoutMs: TIMEOUT_MS })
      const file = await download.finished
      if (!isAwaited()) return
      filePath.value = (file.status === 200 && file.filePath) || ''
      end(filePath.value ? undefined : '导出失败，请重试或缩小日期范围')
    } catch (error) {
      if (isAwaited()) end(`导出异常：${DeviceError.from(error).message}`)
    }
  }

  onScopeDispose(() => download?.abort())

  return reactive({ busy, filePath, start })
}
