import type { ChatTarget } from '@/api/types/im'
import { toPath } from '@/platform/navigation'
import { storage } from '@/platform/storage'
import type { Query } from '@/utils/url'

/** Opens the chat with one person. The page takes from the stored target whatever its query lacks. */
export function openChat(target: ChatTarget, query: Query = {}) {
  const { channelId, unionId, nickname } = target
  storage.set('wukong_chat_target', target)
  return toPath('/pages/message/conversation', { channelId, unionId, name: nickname, ...query })
}
