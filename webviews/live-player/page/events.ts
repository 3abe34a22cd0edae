import type { LiveChatRow } from '@/api/types/liveChat'
import type { Emitter } from '../../shared/emitter'

/** What the frame tells the modules. A `source` only labels log lines. */
interface RoomEventValues {
  /** Rows of the IM channel; with `replace` they are its history. */
  chatBatch: [rows: LiveChatRow[], replace: boolean]
  /** Follows `chatBatch`, once for each row, however often batches bring it. */
  chatRow: [row: LiveChatRow, replace: boolean]

  /** The viewer was away from the IM channel. Its history is short, so what its notices change must be asked for. */
  rejoined: []

  /** The viewer has entered a running live, or the awaited one has begun: time to arm the entry retries. */
  liveRoomEntered: []
  /** A fresh record of the room has been applied. */
  liveDetailSynced: [status: string]
  /** The IM channel says that the live has closed. */
  liveClosed: []
  /** The viewer has been blacklisted during this visit. */
  viewerBlocked: []

  pullOnScreenQuote: [source: string]
  pullOngoingActivities: [source: string]
  pullPinComment: [source: string]
}

export type RoomEvents = Emitter<RoomEventValues>
