/*
 * Connects the messages of the web view to the host page. API, chat, storage and withdrawal
 * requests pass through replyWith, which delivers the outcome to the page under the request's id;
 * navigation, sharing and login messages go straight to their functions. Once the web view has
 * loaded, a short timer calls a fixed set of hooks on the page.
 */
import type { ShellOutcome, ShellReply } from '@/api/types/bridge'
import type { LivePlayerHooks, LivePlayerMessage } from '@/api/types/liveBridge'
import { usePageTimer } from '@/composables/usePageTimer'
import { useWebViewBridge, type WebViewBridge } from '@/composables/useWebViewBridge'
import { useWithdrawal } from '@/features/orders/withdrawal/useWithdrawal'
import { toWire } from '@/utils/bridge'
import { asText, type LooseRecord } from '@/utils/loose'
import { answerApi, answerStorage, answerWithdrawal, answerWukong, type SendChatText } from './pageRequests'
import { usePageNavigation } from './usePageNavigation'

export type LiveBridge = WebViewBridge<LivePlayerHooks>

/** What the page's messages need of the host page's own state. */
export interface LiveBridgeContext {
  sendChatText: SendChatText
  executeLiveShare(request: LooseRecord): unknown
  promptWechatLogin(): unknown
}

/**
 * An undefined outcome means that no reply is delivered to the page.
 */
type Answer = (request: LooseRecord) => Promise<ShellOutcome | undefined> | ShellOutcome | undefined

const AFTER_LOAD_MS = 50
const LOAD_HOOKS = [
  '__livePlayerDraftOpenLivePoll',
  '__livePlayerPullOnScreenQuote',
  '__livePlayerPullLotteryOngoing',
  '__livePlayerPullPinComment',
] as const

/** The host's end of the live viewer's bridge: which message of the page leads to what. */
export function useLiveBridge(context: LiveBridgeContext): LiveBridge {
  const timers = usePageTimer()
  const withdrawal = useWithdrawal('marketing')
  const { navigateForPage, leaveRoom } = usePageNavigation()

  // The load handler and replyWith are hoisted declarations, so they can be named here although
  // they stand below. They touch `bridge` only once a timer fires or an answer is ready; using it
  // while this statement still runs would throw.
  const bridge = useWebViewBridge<LivePlayerMessage, LivePlayerHooks>({
    directHook: '__liveHybridWebMessage',
    onLoad: onLiveWebviewLoad,
    handlers: {
      liveApi: replyWith(answerApi),
      liveWukong: replyWith((request) => answerWukong(request, context.sendChatText)),
      liveRedPacketWithdraw: replyWith((request) => answerWithdrawal(request, withdrawal)),
      liveStorage: replyWith(answerStorage),
      liveNavigate: navigateForPage,
      liveNavigateBack: leaveRoom,
      liveShareExecute: context.executeLiveShare,
      liveWechatLoginRequest: context.promptWechatLogin,
      liveWechatLogin: context.promptWechatLogin,
    },
  })

  function onLiveWebviewLoad() {
    timers.after(AFTER_LOAD_MS, () => LOAD_HOOKS.forEach((hook) => bridge.call(hook, 'webview-load')))
  }

  function sendLiveApiResultToWeb(reply: ShellReply) {
    bridge.call('__livePlayerApiDeliver', toWire(reply))
  }

  function replyWith(answer: Answer) {
    return async (request: LooseRecord) => {
      const outcome = await answer(request)
      // The id pairs the reply with its request, which matters because answers are asynchronous
      // and may finish in another order than they were asked.
      if (outcome) sendLiveApiResultToWeb({ reqId: asText(request.reqId), ...outcome })
    }
  }

  return bridge
}
