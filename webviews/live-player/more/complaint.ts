/*
 * Lets a viewer report the room by picking one reason. Opening fetches the reasons, and filling
 * the list is what shows the modal; submitting sends the chosen one and empties the list again.
 * `submitting` guards the request in between.
 */
import { reactive, ref } from 'vue'
import { ignoreApiError } from '@/utils/failure'
import { asList, asRecord, firstText, unwrapRecord, type LooseRecord } from '@/utils/loose'
import { toast } from '../../shared/feedback'
import { liveAppRequest } from '../bridge'
import type { LivePlayerPage } from '../page/createLivePlayerPage'
import { requireHostOrToast } from '../page/operations'

export type Complaint = ReturnType<typeof createComplaint>

/**
 * The list may sit in `data` or in the answer itself, with or without a further wrapper. Reasons
 * that come out as empty text are dropped.
 */
function pickComplainOptionsLiveArray(answer: LooseRecord) {
  const body = asRecord(answer.data ?? answer)
  const reasons = asList(unwrapRecord<LooseRecord>(body).live ?? body.live)
  return reasons.map((reason) => firstText(reason)).filter(Boolean)
}

/** A short report about the room: one reason, no form. */
export function createComplaint({ room, requireLiveIdOrToast }: Pick<LivePlayerPage, 'room' | 'requireLiveIdOrToast'>) {
  /** The modal shows while there are any. */
  const reasons = ref<string[]>([])
  const submitting = ref(false)

  async function openLiveComplainFromSheet() {
    if (!requireLiveIdOrToast() || !requireHostOrToast()) return
    const answer = await liveAppRequest('getComplainOptions').catch(ignoreApiError)
    if (!answer) return toast('获取举报原因失败')
    reasons.value = pickComplainOptionsLiveArray(asRecord(answer))
    if (reasons.value.length === 0) toast('暂无可选举报原因')
  }

  // Clearing `submitting` as well lets a modal opened later accept a choice.
  function closeLiveComplainReasonModal() {
    reasons.value = []
    submitting.value = false
  }

  async function submitLiveComplainReason(reason: string) {
    // A second tap while the request runs is ignored, so it sends no second report.
    if (submitting.value) return
    submitting.value = true
    const body = { type: 'live', reason, description: '', live_id: room.liveId } as const
    const answer = await liveAppRequest('createComplaint', body).catch(ignoreApiError)
    // Reset before the answer is looked at: after a failure the modal stays open and the viewer
    // can submit again.
    submitting.value = false
    if (!answer) return
    closeLiveComplainReasonModal()
    toast('提交成功')
  }

  return reactive({
    reasons,
    submitting,
    openLiveComplainFromSheet,
    closeLiveComplainReasonModal,
    submitLiveComplainReason,
  })
}
