import type { LiveChatRow } from '@/api/types/liveChat'
import { getUserUnionId } from '@/features/live/room/viewer'
import { alert, toast } from '@/platform/feedback'
import { useWukongImStore } from '@/store/wukongIm'
import { firstText } from '@/utils/loose'
import type { BroadcastRoom } from './useBroadcastRoom'

interface NoticeParts {
  isPushing(): boolean
  leaveForViewer(): unknown
  reload(): unknown
}

const bareUid = (uid: unknown) => firstText(firstText(uid).replace(/^im:/i, ''))

function isOwnOpening({ liveOpenInitiatorUid, liveOpenInitiatorUnionId }: LiveChatRow) {
  const [uid, unionId] = [bareUid(liveOpenInitiatorUid), firstText(liveOpenInitiatorUnionId)]
  return (uid !== '' && uid === bareUid(useWukongImStore().uid)) || (unionId !== '' && unionId === getUserUnionId())
}

/** Acts on the room's notices. Every join brings the history again, so each notice counts only the first time. */
export function followRoomNotices(room: BroadcastRoom, { isPushing, leaveForViewer, reload }: NoticeParts) {
  const seen = new Set<string>()
  const isNew = (key: string) => !seen.has(key) && Boolean(seen.add(key))

  return function handleImRowSideEffects(row: LiveChatRow, isHistory = false) {
    const { streamerWarnModal: warning, liveSelfApply: aboutMe } = row

    if (warning && room.isManager && isNew(warning.msgKey)) {
      const content = `第 ${warning.warningCount} 次警告，满 ${warning.maxBeforeOffline} 次将可能被下架。`
      void alert({ title: '风控提示', content })
    }
    if (row.liveOpenedByOtherTip && isNew(`open_live:${row.id}`) && !isPushing() && !isOwnOpening(row)) {
      leaveForViewer()
    }
    // What the history tells may be the end of a rehearsal. The room's record is read around every join, and knows.
    if (row.liveEndedTip && isNew(`close_live:${row.id}`) && !isHistory) {
      room.ended = true
      void alert({ title: '提示', content: '直播已结束' })
    }
    if (aboutMe?.kind === 'im_removed_live_manager' && isNew(aboutMe.msgKey)) {
      toast('你已被移除直播间管理员角色')
      reload()
    }
  }
}
