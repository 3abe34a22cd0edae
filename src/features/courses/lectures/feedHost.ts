/*
 * Hosts a lecture feed that runs inside a web-view and talks to it over a bridge. `feedQuery`
 * builds the parameters of the feed's address, and `useFeedHost` answers the messages the feed
 * posts: requests it wants relayed, a step back, and navigation. A relayed request passes
 * `relayForFeed`, which refuses names outside `RELAYED`, and its outcome returns under the
 * request's own `reqId`. The host in turn tells the feed when the shell is ready and when to
 * pause.
 */
import { watch } from 'vue'
import type { ShellOutcome } from '@/api/types/bridge'
import type { FeedApiName, FeedHooks, FeedMessage, LectureFeedQuery } from '@/api/types/lectureFeed'
import { relayRequest, withoutCallOptions } from '@/common/request/relay'
import { COMPLAINT_PATH } from '@/components/openComplaint'
import { useSilenced } from '@/composables/useSilenced'
import { useWebViewBridge } from '@/composables/useWebViewBridge'
import { confirm, toast } from '@/platform/feedback'
import { goBackOrHome, toPath } from '@/platform/navigation'
import { storage } from '@/platform/storage'
import { statusBarHeight } from '@/platform/system'
import { useUserStore } from '@/store/user'
import { toWire } from '@/utils/bridge'
import { readFeedPosition } from '@/utils/feedPosition'
import { createLogger } from '@/utils/logger'
import { asText, firstText, type LooseRecord } from '@/utils/loose'
import { passesWechatRule } from '../tab/courseLists'

export type FeedHostKey = 'id' | 'category_id' | 'page' | 'page_size' | 'index' | 'cover' | 'list_source'

const RELAYED: FeedApiName[] = [
  'getHomePageLectureHallListByCategoryId',
  'getKnowledgeDetail',
  'popularScienceCommonLive',
]

const log = createLogger('lectureHall hybrid')

export const logWebViewError = () => log.warn('web-view error')

/**
 * An absent id or category stays in the address as an empty value, while an empty cover or list
 * source becomes undefined and is left out. A status bar of 20.4 is sent as 20.
 */
export function feedQuery(query: Partial<Record<FeedHostKey, string>>): LectureFeedQuery {
  return {
    initial_id: query.id ?? '',
    category_id: query.category_id ?? '',
    ...readFeedPosition(query),
    status_bar: Math.max(Math.round(statusBarHeight()), 0),
    show_complain: passesWechatRule() ? '1' : '0',
    initial_cover: query.cover || undefined,
    list_source: query.list_source || undefined,
  }
}

/** With the call options left in, a payload could turn an allowed entry into any other request. */
export const relayForFeed = async (apiName: string, payload: unknown): Promise<ShellOutcome> =>
  RELAYED.some((name) => name === apiName)
    ? relayRequest(apiName, withoutCallOptions(payload))
    : { ok: false, error: '接口未授权' }

async function complain(address: string) {
  // Without an id in storage or in the user store, the user is asked first; accepting still opens
  // the same address.
  const isKnown = firstText(storage.get('wechat_user_id'), useUserStore().userInfo?.wechat_user_id)
  if (!isKnown && !(await confirm({ title: '提示', content: '投诉功能需要登录，是否前往登录并继续投诉？' }))) return
  if (await toPath(address)) return
  log.warn('navigate complain')
  toast('打开投诉页失败')
}

export function useFeedHost() {
  async function answer({ reqId, apiName, payload }: LooseRecord) {
    // A message without `reqId` could not be matched to an answer, so it gets none.
    if (!reqId || !apiName) return
    bridge.call('__lectureApiDeliver', toWire({ reqId, ...(await relayForFeed(asText(apiName), payload)) }))
  }

  function navigate({ url }: LooseRecord) {
    const address = firstText(url)
    return address.startsWith(COMPLAINT_PATH) ? complain(address) : toPath(address)
  }

  // The handlers use `bridge` before this line assigns it, which works because they run only once
  // messages arrive.
  const bridge = useWebViewBridge<FeedMessage, FeedHooks>({
    handlers: { lectureApi: answer, lectureBack: () => goBackOrHome(), lectureNavigate: navigate },
    onLoad: () => bridge.call('__lectureShellReady'),
  })
  // Only the change to silenced is passed on; the feed is not told to play again.
  watch(useSilenced(), (silenced) => silenced && bridge.call('__lecturePause'))
  return bridge
}
