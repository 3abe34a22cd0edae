import { withQuery, type Query } from '@/utils/url'
import { callHook } from '../../shared/bridge'
import { post } from './host'

// The host does all navigation: the framework's library would encode a query twice and never report a failure.

/** Opens a page of the app on top of the room. The query is encoded here. */
export function livePlayerNavigateTo(path: string, query: Query = {}) {
  if (path.trim()) post({ type: 'liveNavigate', url: withQuery(path.trim(), query), method: 'navigateTo' })
}

/** Leaves the room: back one page, or home when there is none. */
export function livePlayerNavigateBack() {
  callHook('__livePlayerTeardownWatch', true)
  post({ type: 'liveNavigateBack' })
}
