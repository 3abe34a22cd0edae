/*
 * Connects the feed to its host app. Requests, going back and the complaint page all leave through
 * one `post`, while the host calls in through the exposed hooks: ready, pause, and the delivery of
 * answers that settle the pending requests.
 */
import type { FeedApiName, FeedApiRequest, FeedHooks, FeedMessage } from '@/api/types/lectureFeed'
import { connectToHost, createRequests, exposeHooks } from '../shared/bridge'
import { log } from './log'

const TERMS = { timeoutMs: 120_000, timeoutText: 'lectureAppRequest 超时', failureText: '接口失败' }

/** Resolves with the whole body of the server's answer. */
export type LectureAppRequest = (apiName: FeedApiName, payload: object) => Promise<unknown>

export function connectFeed(onReady: () => void, onPause: () => void) {
  const { post } = connectToHost<FeedMessage>()
  const requests = createRequests<FeedApiRequest>(post)

  exposeHooks<FeedHooks>({
    __lectureShellReady: onReady,
    __lecturePause: onPause,
    __lectureApiDeliver(base64) {
      try {
        requests.deliver(base64)
      } catch (error) {
        // An answer that cannot be delivered is logged here, so the error does not pass back into
        // the host's call.
        log.warn('deliver', error)
      }
    },
  })

  const lectureAppRequest: LectureAppRequest = (apiName, payload) =>
    requests.request({ type: 'lectureApi', apiName, payload }, TERMS)

  return {
    lectureAppRequest,
    goBack: () => post({ type: 'lectureBack' }),
    complain: () => post({ type: 'lectureNavigate', url: '/pages/live/files/complain/index' }),
  }
}
