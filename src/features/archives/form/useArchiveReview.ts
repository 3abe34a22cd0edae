/*
 * Carries a doctor's verdict from opening the dialog to closing it. Opening settles whether an
 * opinion is required, and deciding compares the archive with the server's present copy before
 * sending the verdict. The opinion belongs to the host, so it is cleared here only after success.
 */
import { reactive, ref, type Ref } from 'vue'
import type { ArchiveRecord, ArchiveReview } from '@/api/types/archive'
import { requireUnchanged } from '@/common/changedMeanwhile'
import { apiRequest, takeOwnStep, tryRequest } from '@/common/request'
import { useSubmit } from '@/composables/useSubmit'
import { judgedContent } from '@/features/health/records/archives'
import { toastSuccess } from '@/platform/feedback'
import { LEAVE_AFTER_MS } from '../filing/useArchiveSaving'

export interface ReviewHost {
  /** What the doctor has written. It outlives the form. */
  opinion: Ref<string>
  /** Shows the archive anew. */
  reload: () => unknown
}

/** A doctor's verdict on an archive. */
export function useArchiveReview(archive: ArchiveRecord, { opinion, reload }: ReviewHost) {
  const { id, pharmacy_id = '', review_time } = archive
  const visible = ref(false)
  // Set anew at each opening and read only by the check, so it needs no ref.
  let opinionRequired = false

  const verdict = useSubmit<[ArchiveReview['action']]>({
    check: () => opinionRequired && !opinion.value.trim() && '请输入审核意见',
    async send(action) {
      const current = await tryRequest('retrieveHealthRecordDetails', { id, noMessage: true })
      const read = { data: archive, set: reload }
      requireUnchanged(read, current?.data, judgedContent, '该档案刚刚被修改，请重新查看后再审核')
      // The same text goes into a different field for each verdict.
      const words = action === 'approved' ? { opinion: opinion.value } : { rejected_reason: opinion.value }
      // The callback tells from a fresh copy whether this verdict was stored.
      await takeOwnStep('doctorReviewHealthRecord', { id, action, ...words, cs_opinion: '' }, async () => {
        const { data } = await apiRequest('retrieveHealthRecordDetails', { id, noMessage: true })
        // An archive that was rejected before may be rejected again, for another reason.
        return data?.status === action && data.review_time !== review_time
      })
      visible.value = false
      opinion.value = ''
      toastSuccess(action === 'approved' ? '审核通过' : '审核拒绝')
    },
    leaveAfterMs: LEAVE_AFTER_MS,
  })

  async function open() {
    if (verdict.done) return
    // If no settings come back, the opinion stays optional.
    opinionRequired = Boolean((await tryRequest('getPharmacySet', { pharmacy_id }))?.data?.enable_opinion)
    visible.value = true
  }

  return reactive({ visible, opinion, open, decide: verdict.run })
}
