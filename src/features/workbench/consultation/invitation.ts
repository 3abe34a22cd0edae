import type { Id } from '@/api/types/common'
import { withQuery } from '@/utils/url'

export type Invitation = Partial<Record<'record_id' | 'table_id' | 'seat_no' | 'skill_group_id', Id>>

/** The page that starts a consultation about an archive, without a leading "/". A seat wins over a skill group. */
export const invitationPath = ({ record_id, table_id, seat_no, skill_group_id }: Invitation) =>
  withQuery('pages/webView/index', {
    record_id,
    table_id: table_id || undefined,
    ...(seat_no ? { seat_no } : { skill_group_id: skill_group_id || undefined }),
    type: 'consultation',
  })
