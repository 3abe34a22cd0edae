/*
 * Fetches the banners, the shortcut entries and the page settings of the home screen one after
 * another into a single reactive object. A failed request stops those after it, while what was
 * already stored stays.
 */
import { computed, reactive } from 'vue'
import type { BannerRecord, KingkongRecord } from '@/api/types/home'
import { apiRequest } from '@/common/request'
import { useResource } from '@/composables/useResource'
import { stopPullDownRefresh } from '@/platform/page'
import { storage } from '@/platform/storage'
import { asList } from '@/utils/loose'

const DEFAULT_BASE_COLOR = '#25A4FF'

/** What the server configures for the home screen. */
export function useHomeData() {
  const home = reactive({
    bannerList: [] as BannerRecord[],
    kingkongList: [] as KingkongRecord[],
    background_color: '',
  })

  const source = useResource(async () => {
    const banners = asList((await apiRequest('getHomePageBanner')).data)
    if (banners.length) home.bannerList = banners
    home.kingkongList = asList((await apiRequest('getHomePageKingkong')).data)
    // Each record's fields land directly on `home`, a later record overriding an earlier one; an
    // empty list changes nothing.
    Object.assign(home, ...asList((await apiRequest('getHomePage')).data))
    storage.set('BASE_COLOR', home.background_color || DEFAULT_BASE_COLOR)
    // `loadedOnce` looks for this value.
    return true
  })

  async function refresh() {
    await source.load()
    stopPullDownRefresh()
  }

  return { home, source, loadedOnce: computed(() => source.data === true), refresh }
}
