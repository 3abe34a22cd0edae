import { storage } from '@/platform/storage'
import type { StorageKey, StoredValue } from '@/platform/storageKeys'
import { isPresent } from '@/utils/loose'
import { splitAddress, withLeadingSlash } from '@/utils/url'

export interface SceneValue {
  path: string
  /** Not decoded: only some writers of scene codes encode the values. */
  query: Record<string, string>
}

export interface ScenePlan {
  /** Storage entries through which later pages learn of the link. */
  remember: { [Key in StorageKey]?: StoredValue<Key> }
  path: string
  query: Record<string, string | undefined>
}

/** Where the storage holds who shared the last link, and what it leads to. */
export const SCENE_KEYS: StorageKey[] = [
  'live_scene',
  'live_scene_signUp',
  'live_scene_user',
  'live_sharer_id',
  'live_id',
  'live_campPeriod',
]

const MEMBER_INVITATION = '1'
const LIVE_PLAYER = 'livePlayer/indexHybrid'
const LIVE_AND_COURSE_PAGES = ['liveRoom/index', 'qhLiveRoom/certif', LIVE_PLAYER]

export function parseSceneValue(value: unknown): SceneValue {
  if (typeof value !== 'string') throw new TypeError('场景值不是文本')
  const { path, query } = splitAddress(value, { decode: false })
  return { path: withLeadingSlash(path), query }
}

export function rememberScene(values: ScenePlan['remember']) {
  for (const [key, value] of Object.entries(values)) if (isPresent(value)) storage.set(key as StorageKey, value)
}

export const isMemberInvitation = ({ query }: SceneValue) => query.mode === MEMBER_INVITATION

/** Where a resolved scene code leads. */
export function planScene(code: string, { path, query }: SceneValue): ScenePlan {
  if (LIVE_AND_COURSE_PAGES.some((page) => path.includes(page))) {
    const { live_id, sharer_id, campPeriod, h5_url } = query
    return {
      remember: { live_sharer_id: sharer_id, live_id, live_scene: code, live_campPeriod: campPeriod },
      path,
      query: path.includes(LIVE_PLAYER) ? { live_id, sharer_id } : { h5_url },
    }
  }
  if (path.includes('liveRoom/signUp')) return { remember: { live_scene_signUp: code }, path, query }
  if (path.includes('userQuestionnaire')) return { remember: { live_scene_user: code }, path, query }
  return { remember: {}, path, query }
}
