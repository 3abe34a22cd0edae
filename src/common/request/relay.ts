import type { ShellFailure, ShellOutcome } from '@/api/types/bridge'
import { asRecord, firstText } from '@/utils/loose'
import { requestByName } from '.'
import type { ApiCallOptions } from './types'

const CALL_OPTIONS: Record<keyof ApiCallOptions, true> = {
  _method: true,
  _url: true,
  noMessage: true,
  noMessageFor: true,
  _timeout: true,
  _requestHeaders: true,
}

/** Strips the call options, so that a web-view page can pass nothing but an entry's parameters. */
export const withoutCallOptions = (payload: unknown) =>
  Object.fromEntries(Object.entries(asRecord(payload)).filter(([key]) => !(key in CALL_OPTIONS)))

/** A failure as a web-view page is told of it. */
export function toShellFailure(failure: unknown, fallback: string): ShellFailure {
  const { msg, message, code } = asRecord(failure)
  const error = firstText(msg, message, failure, fallback)
  const hasCode = typeof code === 'number' || (typeof code === 'string' && code !== '')
  return hasCode ? { ok: false, error, errorCode: code } : { ok: false, error }
}

/** Makes a call on behalf of a web-view page, with the usual toasts and modals; never rejects. */
export async function relayRequest(apiName: string, payload: unknown): Promise<ShellOutcome> {
  try {
    return { ok: true, data: await requestByName(apiName, asRecord(payload)) }
  } catch (failure) {
    return toShellFailure(failure, '')
  }
}
