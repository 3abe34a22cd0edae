import type { ArchiveRecord } from '@/api/types/archive'
import type { Id } from '@/api/types/common'
import { asList } from '@/utils/loose'
import { withQuery } from '@/utils/url'

export const ARCHIVE_DETAIL_PATH = '/pages/mine/subPackages/healthRecord/detail'

/** The archive's address as scene codes hold it, without the leading "/". */
export const archiveSharePath = (id: Id) => withQuery(ARCHIVE_DETAIL_PATH.slice(1), { id })

/** What the doctor has written with the last decision. An archive that is sent again may still hold the old reason. */
export const doctorsWords = ({ status, opinion, rejected_reason }: ArchiveRecord) =>
  (status === 'rejected' && rejected_reason) || opinion

/** What a doctor judges an archive by, which staff may change while it is being read. */
export function judgedContent({ health_json, info_json, family_member, custom_quote_set, quotes }: ArchiveRecord) {
  const { id, name, sex, age } = family_member ?? {}
  const goods = asList(quotes).map(({ quote_id, num }) => `${quote_id}×${num}`)
  return JSON.stringify([health_json, info_json, id, name, sex, age, Boolean(custom_quote_set), goods.sort()])
}
