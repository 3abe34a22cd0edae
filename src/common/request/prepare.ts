/*
 * Builds the HTTP request for a call: it takes out the call options, fills the path from the
 * remaining fields and adds the base address and session headers. Backend and storage are read on
 * each run, so a retry goes out with the values of that moment.
 */
import type { ApiDefinition } from '@/api/entry'
import type { Headers, HttpRequest } from '@/platform/http'
import { storage } from '@/platform/storage'
import { ApiError } from '@/utils/failure'
import { isPresent, type LooseRecord } from '@/utils/loose'
import { encodeValue, withQuery } from '@/utils/url'
import { getBackend } from '../environments'
import { settings } from '../settings'
import { isSigned } from './tokens'
import type { Call } from './types'

const DEFAULT_TIMEOUT_MS = 10_000
const PLATFORM_APP = 4

export function prepareRequest({ entry, params }: Call): HttpRequest & { data: LooseRecord } {
  const { _method, _url = '', _timeout, _requestHeaders, noMessage: _, noMessageFor: __, ...fields } = params
  const { path, data } = fillPlaceholders(entry.url, fields)
  const { apibaseUrl, apiCmsUrl } = getBackend()
  // Falsy values such as 0, false and '' stay out of the query, though they remain in `data`.
  const query = entry.queryMode ? Object.fromEntries(Object.entries(data).filter(([, value]) => value)) : {}

  // CMS requests carry no headers, not even `_requestHeaders`. Elsewhere those come last, so a
  // role refresh can replace the stored `pharmacyid`.
  return {
    url: withQuery((entry.cms ? apiCmsUrl : apibaseUrl) + path + _url, query),
    method: (_method ?? entry.method).toLowerCase(),
    header: entry.cms ? {} : { ...sessionHeaders(entry), ..._requestHeaders },
    data,
    timeout: _timeout || DEFAULT_TIMEOUT_MS,
  }
}

/** Values may come from a link or the clipboard, so none may steer a signed request to another path. */
function fillPlaceholders(url: string, fields: LooseRecord) {
  const data = { ...fields }
  // With id 7 and page 1, '/shop/:id' becomes '/shop/7' and only page stays in `data`. A
  // placeholder without a value is left standing.
  const path = url.replace(/:(\w+)(?=[/?&]|$)/g, (placeholder, key: string) => {
    if (!isPresent(fields[key])) return placeholder
    const value = String(fields[key])
    if (value === '.' || value === '..') throw new ApiError(`请求参数错误:${key}`)
    delete data[key]
    return encodeValue(value)
  })
  return { path, data }
}

function sessionHeaders(entry: ApiDefinition): Headers {
  const sessionKey = storage.get('session_key')
  const bearer = storage.get('Authorization')
  const corpId = storage.get('corp_id')
  const signed = isSigned(entry)

  // Spreading an empty value adds nothing, so those headers are left out; a signed request sends
  // `pharmacyid` even when it is empty.
  return {
    wxapp: settings.wechatAppId,
    platform: PLATFORM_APP,
    ...(sessionKey && { Key: sessionKey }),
    ...(bearer && { Authorization: `Bearer ${bearer}` }),
    ...(signed && { pharmacyid: storage.get('drugStoreId') ?? '' }),
    ...(signed && corpId && { 'corp-id': corpId }),
  }
}
