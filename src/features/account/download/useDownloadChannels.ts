/*
 * Loads the download channels for a page and keeps the rows, the loading state and the error text
 * together.
 */
import { reactive, ref } from 'vue'
import { apiRequest } from '@/common/request'
import { usePageShow } from '@/composables/usePageShow'
import { failureText, ignoreApiError } from '@/utils/failure'
import { unwrapRecord } from '@/utils/loose'
import { toDownloadChannels, type DownloadChannel } from './channels'

export function useDownloadChannels() {
  const rows = ref<DownloadChannel[]>([])
  const loading = ref(false)
  const error = ref('')

  async function load() {
    loading.value = true
    error.value = ''
    try {
      rows.value = toDownloadChannels(unwrapRecord((await apiRequest('getAppDownloadConfig')).data))
    } catch (failure) {
      ignoreApiError(failure)
      error.value = failureText(failure, '加载下载配置失败')
    } finally {
      loading.value = false
    }
  }

  // Returning to the page loads again only while there are no rows. After a failure the error
  // blocks this, so a retry must call `load` itself.
  usePageShow(() => !rows.value.length && !error.value && !loading.value && load())

  return reactive({ rows, loading, error, load })
}
