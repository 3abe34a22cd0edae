import { storage } from '@/platform/storage'

/** WeChat repeats its notice to the server for a day. What has not been booked by then can be paid again. */
const TRUSTED_MS = 24 * 3_600_000

const reports = () =>
  Object.entries(storage.get('paid_in_wechat') ?? {}).filter(([, reportedAt]) => Date.now() - reportedAt < TRUSTED_MS)

/**
 * Whether WeChat has reported this bill as paid lately. The server may book it a minute later, and
 * until then every page would take the money again.
 */
export const isPaidInWechat = (bill: string) => reports().some(([paid]) => paid === bill)

export const notePaidInWechat = (bill: string) =>
  storage.set('paid_in_wechat', Object.fromEntries([...reports(), [bill, Date.now()]]))
