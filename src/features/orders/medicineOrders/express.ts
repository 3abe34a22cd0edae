/*
 * Turns a parcel's traces into rows of label, time and text; the rows form a new list, so
 * reversing them leaves the record's own order alone.
 */
import type { ExpressDetail } from '@/api/types/order'
import { formatDate } from '@/utils/date'
import { asList } from '@/utils/loose'

/**
 * A code that is not listed gets an empty label, but its row stays.
 */
const TRACE_LABELS = new Map([
  ['WAIT_ACCEPT', '待揽收'],
  ['ACCEPT', '已揽收'],
  ['TRANSPORT', '运输中'],
  ['DELIVERING', '派件中'],
  ['AGENT_SIGN', '已代签收'],
  ['SIGN', '已签收'],
  ['FAILED', '处理中'],
])

/** The carrier's traces, newest first. */
export const timelineOf = ({ traces }: ExpressDetail) =>
  asList(traces)
    .map(({ logistics_status = '', time, desc = '' }) => ({
      label: TRACE_LABELS.get(logistics_status) ?? '',
      time: time ? formatDate(time, 'YYYY-MM-DD HH:mm:ss') : '',
      desc,
    }))
    .reverse()
