import { computed, watch, type Ref } from 'vue'
import { isSignedIn } from '@/common/signIn'
import { useAppEvent } from '@/composables/useAppEvent'
import { usePageReturn } from '@/composables/usePageShow'
import { toast } from '@/platform/feedback'
import { isViewerLiveManager, isWechatLoggedIn } from '@/features/live/room/viewer'
import type { PosterHost } from '@/features/sharing/share/poster/stage'
import { useEntry, type LiveShellQuery } from './shellQuery'
import { useLiveBridge } from './useLiveBridge'
import { useRoomLoader } from './useRoomLoader'
import { useViewerLogin, type LoginSheet } from './useViewerLogin'
import { useViewerPresence } from './useViewerPresence'
import { useViewerShare } from './useViewerShare'

/** The page's own components that the host has to drive. */
export interface LiveHostParts {
  loginSheet: Ref<LoginSheet | undefined>
  poster: PosterHost
}

const NO_LIVE = '缺少直播信息'

/** Everything that the live viewer's host page does, from the link that opened it until it closes. */
export function useLiveHost(query: LiveShellQuery, { loginSheet, poster }: LiveHostParts) {
  const entry = useEntry(query)
  const login = useViewerLogin(loginSheet, entry.selfPath)
  const loader = useRoomLoader(entry, login.showViewerLoginSheet)
  const opening = computed(() => loader.opening)
  const { posterShown, executeLiveShare, sharePendingCard } = useViewerShare(entry, poster)
  const bridge = useLiveBridge({
    sendChatText: (text, is_block) => presence.sendText(text, is_block),
    executeLiveShare,
    promptWechatLogin: login.promptWechatLogin,
  })

  const mayShowLiveViewer = () =>
    isSignedIn() && (isWechatLoggedIn() || isViewerLiveManager(opening.value?.room.managers))

  /** What shows in place of the viewer. */
  const notice = computed(() => {
    if (!entry.bindId) return NO_LIVE
    if (login.needsLogin) return '请先完成微信授权登录'
    return loader.errorText || (loader.loading ? '正在加载直播间…' : '')
  })

  const hasFailed = computed(() => !login.needsLogin && loader.errorText !== '')

  const enter = () => (isSignedIn() ? loader.loadLiveRoom() : login.showViewerLoginSheet())

  function onSignInChanged() {
    login.closeSheet()
    const wasForShare = sharePendingCard()
    if (!wasForShare || !opening.value) void enter()
  }

  function retryAfterReturn() {
    if (!opening.value && !login.needsLogin && mayShowLiveViewer()) void loader.loadLiveRoom()
  }

  const presence = useViewerPresence(bridge, () => opening.value, mayShowLiveViewer)

  // A phone draws the web view above the page, so it is hidden while the poster or the login sheet shows.
  const isInTheWay = () => opening.value !== undefined && (posterShown.value || login.needsLogin)
  watch(isInTheWay, (inTheWay) => bridge.setVisible(!inTheWay))

  if (entry.bindId) {
    useAppEvent('loginUpdata', onSignInChanged)
    usePageReturn(retryAfterReturn)
    void enter()
  } else {
    toast(NO_LIVE)
  }

  return { bridge, opening, notice, hasFailed, loading: computed(() => loader.loading), retry: enter }
}
