/*
 * Keeps the viewer's own mute, blacklist and manager standing in step with the room. Live chat
 * rows bring changes as they happen, and a rejoin asks the server for the current bans. Both paths
 * share one createLatest guard, so that an answer requested before a notice cannot undo it.
 */
import type { LiveViewerBlockState } from '@/api/types/live'
import type { LiveChatRow } from '@/api/types/liveChat'
import { createLatest } from '@/utils/async'
import { ignoreApiError } from '@/utils/failure'
import { isListedManager } from '@/utils/liveRoom'
import { toast } from '../../shared/feedback'
import { liveAppRequest } from '../bridge'
import { pickApiPayload } from '../page/answers'
import type { LivePlayerPage } from '../page/createLivePlayerPage'

type AudienceContext = Pick<LivePlayerPage, 'entry' | 'room' | 'events' | 'checkIsLiveManager' | 'blacklistViewer'>

/** Applies the moderation notices that name this very viewer, and asks for what they have missed. */
export function followSelfNotices(page: AudienceContext) {
  const { entry, room } = page
  const checks = createLatest()

  function handleLiveSelfApply({ liveSelfApply: notice }: LiveChatRow, replace: boolean) {
    // Rows with replace set are history and may describe a standing that has since changed.
    if (!notice || replace) return
    // A ban check still in flight may have been answered before this notice, so its result is
    // dropped.
    checks.cancel()
    switch (notice.kind) {
      case 'im_blacklisted':
        return page.blacklistViewer()
      case 'im_muted':
      case 'im_unmuted':
        room.viewerIsTalkBlack = notice.kind === 'im_muted'
        return
      case 'im_removed_live_manager':
        // Each entry is tested as a list of one, which drops just those that match the viewer's
        // phone.
        room.liveManagersBrief = room.liveManagersBrief.filter((one) => !isListedManager(entry.viewerPhone, [one]))
        return toast('你已被移除直播间管理员角色')
    }
  }

  async function checkOwnBans() {
    // Managers are not checked, nor is anything asked while the pharmacy id is missing.
    if (!room.livePharmacyId || page.checkIsLiveManager()) return
    const isLatest = checks.begin()
    const answer = await liveAppRequest('checkLiveStreamingBlack', {
      pharmacy_id: room.livePharmacyId,
      id: room.liveId,
      period_id: room.livePeriodId || undefined,
      union_id: entry.viewerUnionId || undefined,
      noMessage: true,
    }).catch(ignoreApiError)
    if (!answer || !isLatest()) return
    const { is_black, is_talk_black }: LiveViewerBlockState = pickApiPayload(answer)
    // A mute is set or lifted by the answer, whereas is_black only ever adds a block: false leaves
    // the viewer as they are.
    room.viewerIsTalkBlack = Boolean(is_talk_black)
    if (is_black) page.blacklistViewer()
  }

  page.events.on('chatRow', handleLiveSelfApply)
  page.events.on('rejoined', checkOwnBans)
}
