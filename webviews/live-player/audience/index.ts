import type { LivePlayerPage } from '../page/createLivePlayerPage'
import { requestUserList } from './listRequests'
import { createModeration } from './moderation'
import { followSelfNotices } from './selfNotices'
import { createUserList } from './userList'

export function initLiveAudience(page: LivePlayerPage) {
  const list = createUserList((query) => requestUserList(page.room, query))
  followSelfNotices(page)

  return { list, moderation: createModeration(page, list) }
}
