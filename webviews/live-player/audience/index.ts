/*
 * Wires up the audience side of a room: one list instance is shared with the moderation actions,
 * so that they can reload what is open.
 */
import { createUserList } from '@/utils/createUserList'
import type { LivePlayerPage } from '../page/createLivePlayerPage'
import { requestUserList } from './listRequests'
import { createModeration } from './moderation'
import { followSelfNotices } from './selfNotices'

export function initLiveAudience(page: LivePlayerPage) {
  const list = createUserList((query) => requestUserList(page.room, query))
  followSelfNotices(page)

  return { list, moderation: createModeration(page, list) }
}
