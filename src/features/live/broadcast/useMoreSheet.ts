/*
 * Holds whether the sheet is open and which rows it offers, and turns a chosen key into its
 * action. The rows are computed from the room's role and the stream's phase, so they can change
 * while the sheet is open.
 */
import { computed, reactive, ref } from 'vue'
import { tryRequest } from '@/common/request'
import { COMPLAINT_PATH } from '@/components/openComplaint'
import { isAdminRole } from '@/features/live/room/viewer'
import { toast } from '@/platform/feedback'
import { toPath } from '@/platform/navigation'
import type { Audience } from './audience'
import { moreMenuRows, type MoreMenuRow } from './moreMenu'
import type { BroadcastRoom } from './useBroadcastRoom'
import type { Stream } from './useStream'

async function runCheckin({ liveId, channelId }: BroadcastRoom) {
  if (!liveId || !channelId) return toast('缺少直播或群信息')
  if (await tryRequest('postCheckinLiveStreaming', { id: liveId, room_id: channelId })) toast('打卡已发起')
}

/**
 * The room keeps a missing id as an empty string, which becomes undefined here.
 */
const complain = ({ liveId, periodId }: BroadcastRoom) =>
  toPath(COMPLAINT_PATH, { live_id: liveId || undefined, period_id: periodId || undefined })

/** The sheet "管理更多". */
export function useMoreSheet(room: BroadcastRoom, stream: Stream, audience: Audience) {
  const visible = ref(false)
  const rows = computed(() =>
    moreMenuRows({ isManager: room.isManager, isAdmin: isAdminRole(), isPushing: stream.phase === 'pushing' }),
  )

  function choose(key: MoreMenuRow['key']) {
    // A row can vanish while the sheet is open, such as stopLive once the phase leaves pushing, so
    // the key is checked again.
    if (!visible.value || !rows.value.some((row) => row.key === key)) return
    // Closed before the action runs; for a user list it comes back if audience.open returns false.
    visible.value = false
    if (key === 'stopLive') void stream.stop()
    else if (key === 'checkin') void runCheckin(room)
    else if (key === 'complain') void complain(room)
    else if (key !== 'cancel') visible.value = !audience.open(key)
  }

  return reactive({ visible, rows, choose })
}
