/*
 * Works out who the two sides of a chat are from the page's query, the stored target and the
 * signed-in user's record, and tells the user's own messages from the peer's. For the peer's ids
 * and names, the query comes before the stored target, which comes before a derived or default
 * value.
 */
import { reactive } from 'vue'
import { storage } from '@/platform/storage'
import { useUserStore } from '@/store/user'
import { useWukongImStore } from '@/store/wukongIm'
import { toImUid, unionIdOfChannel, withoutImPrefix } from '@/utils/imUid'
import { firstText } from '@/utils/loose'

export type ChatQueryKey = 'channelId' | 'unionId' | 'name' | 'column_name'
export type Parties = ReturnType<typeof createParties>

export interface Profile {
  avatar: string
  nickname: string
}

/** The stored target outlives its chat, so it is used only if it names the same peer: a link may open another. */
function storedTarget({ channelId, unionId }: Partial<Record<ChatQueryKey, string>>) {
  const target = storage.get('wukong_chat_target')
  // An id that the query leaves out matches any target, so an empty query takes the target as it
  // is. An id that is given must be equal: channelId 'a' against a target with channelId 'b'
  // yields undefined.
  const isSamePeer = (!channelId || channelId === target?.channelId) && (!unionId || unionId === target?.unionId)
  return isSamePeer ? target : undefined
}

/** The two people of a chat. The history fills in whatever their profiles lack. */
export function createParties(query: Partial<Record<ChatQueryKey, string>>) {
  const im = useWukongImStore()
  const target = storedTarget(query)
  const user = useUserStore().userInfo

  const self: Profile = reactive({ avatar: firstText(user?.head_img_url), nickname: '' })
  const peer = reactive({
    channelId: firstText(query.channelId, target?.channelId, toImUid(query.unionId)),
    unionId: firstText(query.unionId, target?.unionId, unionIdOfChannel(query.channelId ?? '')),
    name: firstText(query.name, target?.nickname, '学员'),
    columnName: firstText(query.column_name, target?.column_name),
    avatar: firstText(target?.avatar),
    nickname: '',
  })

  // A function, not a list, so that a uid which the IM store or the storage gets later still
  // counts.
  const ownUids = () => [im.uid, storage.get('wukong_im_uid'), user?.union_id]

  function isOwn(senderUid: string) {
    const sender = withoutImPrefix(senderUid)
    // The peer is ruled out first, because the fallback below would claim everyone else while no
    // id of the user's own is known.
    if (!sender || sender === peer.unionId) return false
    const ownIds = ownUids().map(withoutImPrefix).filter(Boolean)
    return ownIds.length === 0 || ownIds.includes(sender)
  }

  return { self, peer, isOwn, ownUid: () => firstText(...ownUids()) }
}
