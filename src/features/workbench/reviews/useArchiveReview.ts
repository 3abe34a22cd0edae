import { reactive, watch } from 'vue'
import type { ArchiveRecord } from '@/api/types/archive'
import type { Verdict } from '@/api/types/workbench'
import { apiRequest, takeOwnStep, tryRequest } from '@/common/request'
import { useResource } from '@/composables/useResource'
import { asList } from '@/utils/loose'
import { useHealthRecord } from '../archive/useHealthRecord'
import { requireUnchanged } from '../console/unchanged'
import type { Seat } from '../console/useSeat'
import { useDecision } from './useDecision'

const isOpen = (archive?: ArchiveRecord) => archive?.status === 'pending' || archive?.status === 'draft'

/** What a doctor judges an archive by. */
function contentOf({ health_json, info_json, family_member, custom_quote_set, quotes }: ArchiveRecord) {
  const { id, name, sex, age } = family_member ?? {}
  const goods = asList(quotes).map(({ quote_id, num }) => `${quote_id}×${num}`)
  return [health_json, info_json, id, name, sex, age, Boolean(custom_quote_set), goods.sort()]
}

/** A doctor's review of a health archive that staff have built. */
export function useArchiveReview(seat: Seat) {
  const record = useHealthRecord(async () => (await seat.enter())?.id)
  const { archive } = record

  const reviewer = useResource(
    async () => {
      const id = archive.data?.review_doctor_id
      return id ? (await apiRequest('getDoctorDetail', { id })).data : undefined
    },
    { immediate: false },
  )
  watch(() => archive.data, reviewer.load)

  /** Staff can change an archive for as long as nobody has decided on it. */
  async function checkUnchanged(id: string) {
    const current = await tryRequest('retrieveHealthRecordDetails', { id, noMessage: true })
    requireUnchanged(archive, current?.data, contentOf, '客服刚刚修改了档案，请重新阅读后再审核')
  }

  async function isStored(action: Verdict, id: string) {
    const { data } = await apiRequest('retrieveHealthRecordDetails', { id, noMessage: true })
    if (data && !isOpen(data)) archive.set(data)
    return data?.status === action
  }

  const decision = useDecision(seat, {
    kind: 'archive',
    record: archive,
    isOpen,
    storedWords: (stored) => stored?.opinion,
    personOf: (stored) => stored?.family_member?.id,
    async send(action, id, words) {
      await checkUnchanged(id)
      const written = action === 'approved' ? { opinion: words } : { rejected_reason: words }
      const cs_opinion = archive.data?.cs_opinion
      return takeOwnStep('doctorReviewsHealthRecords', { id, action, ...written, cs_opinion }, () =>
        isStored(action, id),
      )
    },
  })

  return reactive({ record, reviewer, decision })
}
