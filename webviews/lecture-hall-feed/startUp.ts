import { reactive } from 'vue'
import { sleep } from '@/utils/async'
import { failureText } from '@/utils/failure'
import type { Deck } from './deck'
import type { FeedList } from './feedList'
import { log } from './log'

const COVER_WAIT_MS = 800
/** Matches the host's refusal of an entry that its catalogue lacks, but not the server's "数据不存在". */
const MISSING_ENTRY = /^API \S+ 不存在$/

export const startFailureText = (error: unknown) =>
  MISSING_ENTRY.test(failureText(error, '')) ? '接口未注册，请更新 App' : '加载失败'

/** Loads the entry item behind the overlay, and then its neighbours. */
export function createStartUp(list: FeedList, deck: Deck) {
  const overlay = reactive({ isShown: true, cover: '', failure: '' })
  let hasStarted = false

  /** Resolves when the picture shows, has failed or is taking too long. */
  function layCover(address: string) {
    if (!address) return
    const image = new Image()
    const settled = new Promise((resolve) => {
      image.onerror = resolve
      image.onload = () => resolve((overlay.cover = address))
    })
    image.src = address
    return Promise.race([settled, sleep(COVER_WAIT_MS)])
  }

  const fail = (text: string) => void (overlay.failure = text)

  async function start() {
    if (hasStarted) return
    hasStarted = true
    try {
      await list.loadEntry()
      const entry = list.at()
      if (!entry) return fail('暂无视频')
      await layCover(entry.cover)
      deck.show()
      overlay.isShown = false
      void deck.prefetch()
    } catch (error) {
      log.warn('init', error)
      fail(startFailureText(error))
    }
  }

  return { overlay, layCover, fail, start }
}
