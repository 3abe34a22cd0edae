import type { LiveChatBatch, LiveChatRow } from '@/api/types/liveChat'
import type { LivePlayerCommand, LivePlayerHooks, LivePlayerMessage, LivePlayerRequest } from '@/api/types/liveBridge'
import { fromWire } from '@/utils/bridge'
import { asList, isRecord } from '@/utils/loose'
import { connectToHost, createRequests, exposeHooks } from '../../shared/bridge'
import { log } from '../log'

type BatchListener = (rows: LiveChatRow[], replace: boolean) => void

const host = connectToHost<LivePlayerMessage>()
const requests = createRequests<LivePlayerRequest>(host.post)
const batchListeners = new Set<BatchListener>()

export const { post } = host
export const { request } = requests

/** Lets the host call these hooks; each module exposes its own as it starts. */
export const exposeLiveHooks = exposeHooks<LivePlayerHooks>

/** For shares and login prompts, which the viewer is waiting for. */
export const postMessageToLiveShell = (message: LivePlayerCommand) =>
  host.postByBothPaths(message, '__liveHybridWebMessage')

/** Hears the rows of the room's IM channel. Returns the function that stops that. */
export function onLiveChatBatch(listener: BatchListener) {
  batchListeners.add(listener)
  return () => void batchListeners.delete(listener)
}

function deliverBatch(base64: string) {
  const { messages, replace } = fromWire(base64) as Partial<LiveChatBatch>
  const rows = asList(messages).filter((row) => isRecord(row))
  batchListeners.forEach((listener) => listener(rows, Boolean(replace)))
}

function logFailures(hook: string, deliver: (base64: string) => void) {
  return (base64: string) => {
    try {
      deliver(base64)
    } catch (error) {
      log.warn(hook, error)
    }
  }
}

exposeLiveHooks({
  __livePlayerApiDeliver: logFailures('__livePlayerApiDeliver', requests.deliver),
  __liveChatDeliver: logFailures('__liveChatDeliver', deliverBatch),
})
Object.assign(window, { __livePlayerApiPending: requests.pending })
