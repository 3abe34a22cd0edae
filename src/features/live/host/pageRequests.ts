import type { ShellOutcome } from '@/api/types/bridge'
import type { LiveStorageKey } from '@/api/types/liveBridge'
import { relayRequest, toShellFailure } from '@/common/request/relay'
import { storage } from '@/platform/storage'
import { asText, type LooseRecord } from '@/utils/loose'
import { log } from './log'

// What the viewer page asks its host for. An outcome of undefined means no reply: the request was malformed.

export function answerApi({ reqId, apiName, payload }: LooseRecord) {
  if (reqId && apiName) return relayRequest(asText(apiName), payload)
  log.warn('liveApi 缺少 reqId/apiName，无法回包')
  return undefined
}

/**
 * The complete list of what the page may read or change in storage. A key that is not in it is
 * refused before storage is touched.
 */
const OPEN_KEYS: LiveStorageKey[] = ['liveLotteryPendingApply', 'orderListMode', 'openCivilianOrderList']

export function answerStorage({ action, key: asked, value }: LooseRecord): ShellOutcome {
  const key = OPEN_KEYS.find((open) => open === asked)
  if (!key) return { ok: false, error: '存储项未授权' }
  try {
    if (action === 'set') storage.set(key, asText(value))
    if (action === 'remove') storage.remove(key)
    // Each permitted action ends with this read. After a set it gives the value as stored, after a
    // remove what storage gives for a key that is gone, and any other action is a plain read.
    return { ok: true, data: storage.get(key) }
  } catch (error) {
    // An exception from storage becomes a reply too, so the page is not left waiting.
    return toShellFailure(error, '存储失败')
  }
}
