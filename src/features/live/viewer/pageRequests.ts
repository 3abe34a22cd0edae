/*
 * Answers the viewer page's requests to relay an API call, send a chat text, withdraw a red packet
 * or use storage. Each function first checks the fields it needs in a loose record, then calls the
 * service behind it and maps the result to an outcome. A failed send or storage access becomes an
 * outcome with an error message instead of a throw.
 */
import type { ShellOutcome } from '@/api/types/bridge'
import type { LiveStorageKey, LiveWithdrawResult } from '@/api/types/liveBridge'
import { relayRequest, toShellFailure } from '@/common/request/relay'
import type { useWithdrawal } from '@/features/orders/withdrawal/useWithdrawal'
import { storage } from '@/platform/storage'
import { asRecord, asText, firstText, type LooseRecord } from '@/utils/loose'
import { log } from '@/features/live/room/log'

// What the viewer page asks its host for. An outcome of undefined means no reply: the request was malformed.

export function answerApi({ reqId, apiName, payload }: LooseRecord) {
  if (reqId && apiName) return relayRequest(asText(apiName), payload)
  log.warn('liveApi 缺少 reqId/apiName，无法回包')
  return undefined
}

export type SendChatText = (text: string, is_block: boolean) => Promise<unknown>

export async function answerWukong(request: LooseRecord, sendText: SendChatText): Promise<ShellOutcome | undefined> {
  if (!request.reqId || request.action !== 'sendText') return undefined
  const payload = asRecord(request.payload)
  const text = firstText(payload.text)
  if (!text) return { ok: false, error: '消息不能为空' }
  // Only true itself or a value whose text is '1' blocks the message; the string 'true' does not.
  const is_block = payload.is_block === true || asText(payload.is_block) === '1'
  try {
    await sendText(text, is_block)
    return { ok: true, data: {} }
  } catch (error) {
    return { ok: false, error: toShellFailure(error, '发送失败').error }
  }
}

const WITHDRAW_RESULTS = {
  legacy: { legacy: true },
  transferred: { transferred: true },
  cancelled: { transferred: false, cancelled: true },
  failed: { transferred: false, cancelled: false },
  fallback: { fallback: true },
} satisfies Record<string, LiveWithdrawResult>

export async function answerWithdrawal(
  request: LooseRecord,
  { withdraw }: ReturnType<typeof useWithdrawal>,
): Promise<ShellOutcome<LiveWithdrawResult>> {
  const id = firstText(request.id)
  if (!request.reqId || !id) return { ok: false, error: '红包信息异常' }
  const withdrawal = await withdraw(id)
  // Only a refusal is reported as an error. Cancelling or failing still answers ok: true and is
  // told apart by the flags, and a withdrawal of undefined counts as failed.
  if (withdrawal?.outcome === 'refused') return toShellFailure(withdrawal.error, '提现失败')
  return { ok: true, data: WITHDRAW_RESULTS[withdrawal?.outcome ?? 'failed'] }
}

const OPEN_KEYS: LiveStorageKey[] = ['liveLotteryPendingApply', 'orderListMode', 'openCivilianOrderList']

export function answerStorage({ action, key: asked, value }: LooseRecord): ShellOutcome {
  // Works as an allowlist: the key used is the list's own entry, so any other key is refused
  // before storage is touched.
  const key = OPEN_KEYS.find((open) => open === asked)
  if (!key) return { ok: false, error: '存储项未授权' }
  try {
    if (action === 'set') storage.set(key, asText(value))
    if (action === 'remove') storage.remove(key)
    // Read after the action, so a set answers with what is now stored. Any action other than set
    // or remove is a plain read.
    return { ok: true, data: storage.get(key) }
  } catch (error) {
    return toShellFailure(error, '存储失败')
  }
}
