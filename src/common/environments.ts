import { storage } from '@/platform/storage'
import { settings } from './settings'

/** The production environment; share codes and links carry it from phone to phone. */
export type EnvId = 1 | 2 | 3

/** A developer's override of the backend. */
export type ApiHeaderMode = 'test' | 'dev' | 'pro'

export interface EnvRecord {
  apibaseUrl: string
  apiCmsUrl: string
  wukongUrl: string
}

export function parseEnvId(value: unknown): EnvId | undefined {
  const id = Number(value)
  return id === 1 || id === 2 || id === 3 ? id : undefined
}

export const getEnvSystemId = (): EnvId => parseEnvId(storage.get('env_systeam')) ?? 2

export const getShareCodeEnvSuffix = () => `@${getEnvSystemId()}`

/** The `env` parameter of landing links: "0" stands for any backend that is not production. */
export function getEnvHeaderTag() {
  const mode = storage.get('apiHeader')
  return mode === 'test' || mode === 'dev' ? '0' : String(getEnvSystemId())
}

/** The production environments share one REST and one CMS base and differ in their IM server. */
export const getEnvRecord = (): EnvRecord => ({
  apibaseUrl: settings.restBase,
  apiCmsUrl: settings.cmsBase,
  wukongUrl: settings.imUrls[getEnvSystemId()],
})

/** The backend in force. Read anew for every request, so that a changed override takes effect at once. */
export function getBackend(): EnvRecord {
  const mode = storage.get('apiHeader') ?? 'pro'
  const test = { apibaseUrl: settings.testRestBase, apiCmsUrl: settings.testCmsBase, wukongUrl: settings.testImUrl }
  if (mode === 'pro') return getEnvRecord()
  if (mode === 'test') return test
  if (mode === 'dev') return { ...test, apibaseUrl: settings.devRestBase }
  return { ...getEnvRecord(), wukongUrl: test.wukongUrl }
}

export const getImSocketUrl = () => getBackend().wukongUrl
