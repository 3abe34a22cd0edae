import type { Fen } from '@/utils/money'
import type { Id } from './common'

/** The server's answer to a red-packet withdrawal: it has paid out by itself, or WeChat must confirm a transfer. */
export interface RedPacketWithdrawTicket {
  old_version?: boolean
  /** The same flag, as some endpoints spell it. */
  dold_version?: boolean
  mch_id?: string
  package_info?: string
  appid?: string
}

export interface CourseRedPacketRecord {
  id: Id
  status: 'pending' | 'withdrawn'
  submit_time?: string
  pharmacy_name?: string
  /** The lesson whose quiz won it. */
  live_title?: string
  amount?: Fen
}
