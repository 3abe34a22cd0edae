/*
 * Keeps what is known of message senders and completes messages that arrive without a name. A
 * message is first matched against the cache; only a missing name leads to a server request, whose
 * answer goes into the cache and from there into the message and the list. The cache object also
 * stands for the current account's data: clearing replaces it, and answers asked for under the old
 * object are dropped.
 */
import { shallowRef } from 'vue'
import type { ImMessage, ImUserInfo, ImUserInfoEntry } from '@/api/types/im'
import { apiRequest } from '@/common/request'
import { isSystemUid } from '@/utils/imUid'
import { firstText } from '@/utils/loose'
import { log } from './log'
import { fillSender, type MessageList, type SenderFields } from './messageList'

export type Senders = ReturnType<typeof createSenders>

const known = (entry: ImUserInfoEntry): ImUserInfoEntry =>
  Object.fromEntries(Object.entries(entry).filter(([, value]) => value))

const readUserInfo = (info: ImUserInfo): ImUserInfoEntry => ({
  nick_name: firstText(info.nickname, info.nick_name, info.name),
  avatar: firstText(info.avatar, info.headimgurl, info.head_img),
  wechat_user_id: firstText(info.wechat_user_id, info.wechatUserId),
})

/** The names, avatars and WeChat ids of senders, by their uid exactly as messages carry it. */
export function createSenders(messages: MessageList) {
  const cache = shallowRef<Record<string, ImUserInfoEntry>>({})
  const fetching = new Map<string, Promise<void>>()

  function fillIn(uid: string, entry: ImUserInfoEntry) {
    // What is cached wins and the entry only fills gaps. The key is set in place, because a new
    // cache object would make `fetchSender` discard its running requests.
    cache.value[uid] = { ...known(entry), ...cache.value[uid] }
  }

  function overwrite(uid: string, entry: ImUserInfoEntry) {
    // The entry wins here, but its blank fields are removed first, so they cannot erase a cached
    // value.
    cache.value[uid] = { ...cache.value[uid], ...known(entry) }
  }

  function clear() {
    cache.value = {}
  }

  function cachedSender(uid: string): SenderFields {
    const { nick_name, avatar, wechat_user_id } = cache.value[uid] ?? {}
    return { nick_name, avatar, api_wechat_user_id: wechat_user_id }
  }

  async function fetchSender(uid: string) {
    // Takes what follows the first colon: "a:b" gives "b". Without a colon `indexOf` is -1, so the
    // slice starts at 0 and keeps the whole uid.
    const unionId = uid.slice(uid.indexOf(':') + 1).trim()
    if (!unionId) return log.warn('无法从 fromUID 提取 union_id:', uid)
    const askedFor = cache.value
    try {
      const { data } = await apiRequest('getWkInfo', { user_id: unionId, noMessageFor: ['dropped', 401] })
      if (!data) return log.warn('接口返回数据格式异常:', data)
      if (cache.value === askedFor) overwrite(uid, readUserInfo(data))
    } catch (error) {
      log.warn('获取用户信息失败:', error)
    }
  }

  function lookUp(uid: string) {
    // Messages from one sender share a single request. `finally` runs after the `set` below, and
    // removing the entry lets a failed lookup be tried again.
    const running = fetching.get(uid) ?? fetchSender(uid).finally(() => fetching.delete(uid))
    fetching.set(uid, running)
    return running
  }

  /** What the conversation list, or else the server, says about a sender. */
  async function findSender(uid: string) {
    // `lookUp` does not reject when the request fails, so the name may still be undefined
    // afterwards.
    if (!cachedSender(uid).nick_name) await lookUp(uid)
    return cachedSender(uid)
  }

  /**
   * A copy of the message with its sender filled in. A sender fetched from the server is filled into the listed
   * messages too.
   */
  async function ensureUserInfo(message: ImMessage): Promise<ImMessage> {
    const copy = { ...message }
    const { fromUID, wechat_user_id } = copy
    if (!fromUID || isSystemUid(fromUID) || copy.nick_name) return copy

    const sender = await findSender(fromUID)
    fillSender(copy, sender)
    messages.UPDATE_MESSAGE_USER_INFO({ fromUID, ...sender, ...(!sender.nick_name && { wechat_user_id }) })
    return copy
  }

  return { cache, fillIn, overwrite, clear, cachedSender, findSender, ensureUserInfo }
}
