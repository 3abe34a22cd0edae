import type { ShareTable } from '@/api/types/share'
import { refuse } from '../../core/answers'
import { defineTable } from '../../core/state'
import { representativesTables } from '../sales/tables'
import { daysAgo, now } from '../time'
import { ArchiveId, archives, type Archive } from './archives'

/** A health information table that staff have sent to a customer. */
export interface Share extends ShareTable {
  id: number
  /** The pharmacy that fills the order. */
  pharmacy_id: number
  sharer_id: number
  /** The archive that it orders from. */
  archive_id?: number
  /** A running share waits for the customer, and blocks another of its kind. */
  status: 'running' | 'confirmed' | 'cancelled' | 'expired'
  date_created: string
  date_confirmed?: string
  /** What the customer added to the answers. */
  replenish?: string
  /** What came of the confirmed table. */
  recipe_id?: number
  order_id?: number
  /** On its marketing task. */
  remark?: string
  /** Another representative has taken the order over. */
  transferred?: boolean
  /** Made for a viewer of a broadcast; its questions are the sign data. */
  is_live?: boolean
}

export const ShareId = { ofArchive: 1 } as const

type NewShare = Omit<Share, 'id' | 'status' | 'date_created'>

export function shareOfArchive({ id, table, pharmacy_id }: Archive, sharer_id: number): NewShare {
  // The questionnaire orders a customised package by its lines only when it names no package.
  const quote_id = table.custom_quote_set ? 0 : table.quote_id
  return { ...table, quote_id, pharmacy_id, sharer_id, archive_id: id }
}

export const shares = defineTable((): Share[] => {
  const archive = archives().get(ArchiveId.running)
  return [
    {
      ...shareOfArchive(archive, archive.sharer_id),
      id: ShareId.ofArchive,
      status: 'running',
      date_created: daysAgo(1),
    },
    ...representativesTables(),
  ]
})

const kindOf = (share: Partial<NewShare>) => [share.sale_customer_id, share.student_id || 0, share.archive_id].join()

/** Answers 400099 while a share for the same customer, trainee and archive is running. */
export function refuseWhileRunning(wanted: Partial<NewShare>) {
  const running = shares().rows.find((share) => share.status === 'running' && kindOf(share) === kindOf(wanted))
  if (running) refuse(JSON.stringify({ id: running.id }), { code: 400099 })
}

export function openShare(fields: NewShare) {
  refuseWhileRunning(fields)
  return shares().insert({ ...fields, status: 'running', date_created: now() })
}
