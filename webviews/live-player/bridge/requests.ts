import type { ApiData, ApiName, ApiParams } from '@/api/catalog'
import type { ApiResult, Id } from '@/api/types/common'
import type { LiveStorageKey, LiveWithdrawResult } from '@/api/types/liveBridge'
import { ApiError } from '@/utils/failure'
import { firstText } from '@/utils/loose'
import type { RequestTerms } from '../../shared/bridge'
import { request } from './host'

const TERMS = {
  api: { timeoutMs: 120_000, timeoutText: 'liveAppRequest 超时', failureText: '接口失败' },
  withdrawal: { timeoutMs: 120_000, timeoutText: '提现请求超时', failureText: '提现失败' },
  im: { timeoutMs: 60_000, timeoutText: 'liveWukongRequest 超时', failureText: '发送失败' },
  storage: { timeoutMs: 5000, timeoutText: 'liveAppStorage 超时', failureText: '存储失败' },
} satisfies Record<string, RequestTerms>

/** The host tells of a failure above the page, unless the page names silence. */
type Payload<N extends ApiName> = ApiParams<N> & {
  noMessage?: boolean
  noMessageFor?: readonly (number | 'refused' | 'dropped')[]
  _url?: string
}
type Arguments<N extends ApiName> = object extends ApiParams<N> ? [payload?: Payload<N>] : [payload: Payload<N>]

/** The page's only road to the server. It resolves with the whole answer and rejects with an `ApiError`. */
export function liveAppRequest<N extends ApiName>(apiName: N, ...[payload]: Arguments<N>) {
  return request<ApiResult<ApiData<N>>>({ type: 'liveApi', apiName, payload: payload ?? {} }, TERMS.api)
}

export function liveWukongRequest(action: 'sendText', payload: { text?: string; is_block?: boolean } = {}) {
  return request<unknown>({ type: 'liveWukong', action, payload }, TERMS.im)
}

/** The host shows how the withdrawal went. */
export async function livePlayerRedPacketWithdraw(packetId: Id | undefined) {
  const id = firstText(packetId)
  if (!id) throw new ApiError('红包信息异常', { msg: '红包信息异常' })
  return request<LiveWithdrawResult>({ type: 'liveRedPacketWithdraw', id }, TERMS.withdrawal)
}

/** The app's own storage, which a web view does not share. Each call settles once the host has done it. */
export const liveAppStorage = {
  get: (key: LiveStorageKey) => request<unknown>({ type: 'liveStorage', action: 'get', key }, TERMS.storage),
  set: (key: LiveStorageKey, value: string) =>
    request<void>({ type: 'liveStorage', action: 'set', key, value }, TERMS.storage),
  remove: (key: LiveStorageKey) => request<void>({ type: 'liveStorage', action: 'remove', key }, TERMS.storage),
}
