import { reactive, watch } from 'vue'
import type { ArchiveRecord } from '@/api/types/archive'
import { requireUnchanged } from '@/common/changedMeanwhile'
import { apiRequest, tryRequest } from '@/common/request'
import { useResource } from '@/composables/useResource'
import { judgedContent } from '@/features/health/records/archives'
import { asList } from '@/utils/loose'
import type { PackageItem } from './packageItems'

export type HealthRecord = ReturnType<typeof useHealthRecord>

async function fetchItems({ quotes, custom_quote_set }: Partial<ArchiveRecord> = {}): Promise<PackageItem[]> {
  const ids = asList(quotes).map(({ quote_id }) => quote_id)
  if (ids[0] === undefined) return []
  if (!custom_quote_set) return asList((await apiRequest('comboDetail', { id: ids[0] })).data?.medicines)
  return asList((await apiRequest('getQuoteDetails', { ids: ids.join(','), page: 1, page_size: 50 })).data)
}

/** A health archive and then the items of its package. `findId` may first sign in; without an id nothing is loaded. */
export function useHealthRecord(findId: () => Promise<string | undefined> | string | undefined) {
  const archive = useResource(async () => {
    const id = await findId()
    return id ? (await apiRequest('retrieveHealthRecordDetails', { id })).data : undefined
  })
  const items = useResource(() => fetchItems(archive.data), { immediate: false })
  // The items of the last package must not stand for those of another one.
  watch(() => archive.data, items.reload)

  /** Call it before a step for which the doctor has read the archive: staff may have changed it since. */
  async function checkUnchanged() {
    const id = archive.data?.id ?? ''
    const current = await tryRequest('retrieveHealthRecordDetails', { id, noMessage: true })
    requireUnchanged(archive, current?.data, judgedContent, '档案刚刚有更新，请重新阅读后再继续')
  }

  return reactive({ archive, items, checkUnchanged })
}
