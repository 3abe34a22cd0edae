import type { ApiName } from '@/api/catalog'
import type { LooseRecord } from '@/utils/loose'
import { defineState } from './state'

export interface SeenRequest {
  names: ApiName[]
  method: string
  url: string
  params: LooseRecord
  headers: Record<string, string>
}

export interface DeviceCall {
  /** Such as "wechat.authorize". */
  name: string
  payload: LooseRecord
}

const REMEMBERED = 5000
const traffic = defineState(() => ({ requests: [] as SeenRequest[], deviceCalls: [] as DeviceCall[] }))

function remember<T>(list: T[], item: T) {
  if (list.push(item) > REMEMBERED) list.shift()
}

export const recordRequest = (request: SeenRequest) => remember(traffic().requests, request)
export const recordDeviceCall = (call: DeviceCall) => remember(traffic().deviceCalls, call)

/** What the app has sent to an entry, oldest first. */
export const requestsTo = (name: ApiName) => traffic().requests.filter(({ names }) => names.includes(name))

/** What the app has handed to a service of the phone, oldest first. */
export const deviceCalls = (name: string) =>
  traffic()
    .deviceCalls.filter((call) => call.name === name)
    .map((call) => call.payload)

export const lastDeviceCall = (...names: string[]) =>
  traffic()
    .deviceCalls.filter(({ name }) => names.includes(name))
    .at(-1)?.payload
