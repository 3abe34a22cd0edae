import { computed, reactive, ref } from 'vue'
import type { Region } from '@/api/types/address'
import type { Id } from '@/api/types/common'
import { tryRequest } from '@/common/request'
import { asList } from '@/utils/loose'

const Level = { province: 1, city: 2, district: 3 } as const

/** Walks down from province to district, keeping each level's rows so that going back needs no request. */
export function useRegionPicker() {
  const level = ref<number>(Level.province)
  /** `lists` and `chosen` are indexed by level − 1. */
  const lists = ref<Region[][]>([])
  const chosen = ref<Region[]>([])
  const tappedId = ref<Id>()
  const loading = ref(false)

  const rows = computed(() => lists.value[level.value - 1] ?? [])

  async function fetchRegions(params: { city_code?: Id; district_code?: Id } = {}) {
    loading.value = true
    const answer = await tryRequest('getProvince', params)
    loading.value = false
    return answer && asList(answer.data)
  }

  async function loadProvinces() {
    if (loading.value) return
    lists.value = [(await fetchRegions()) ?? []]
    level.value = Level.province
  }

  /** Resolves with the province, city and district once the last of them has been picked. */
  async function pick(row: Region) {
    if (loading.value) return undefined
    const at = level.value
    const path = [...chosen.value.slice(0, at - 1), row]
    tappedId.value = row.id
    if (at === Level.district) return (chosen.value = path)

    const next = await fetchRegions(at === Level.province ? { city_code: row.code } : { district_code: row.code })
    if (next) {
      chosen.value = path
      lists.value = [...lists.value.slice(0, at), next]
      level.value = at + 1
    }
    return undefined
  }

  function backTo(earlier: number) {
    if (!loading.value) level.value = earlier
  }

  return reactive({ level, rows, chosen, tappedId, loading, loadProvinces, pick, backTo })
}
