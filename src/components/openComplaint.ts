import { toPath } from '@/platform/navigation'
import { storage } from '@/platform/storage'

export const COMPLAINT_PATH = '/pages/live/files/complain/index'

export interface ComplaintSubject {
  live_id?: string
  period_id?: string
}

/** Opens the complaint form, naming whoever shared the live or course that the user came by. */
export function openComplaintAbout(subject: ComplaintSubject = {}) {
  const known = Object.entries({ ...subject, sharer_id: storage.get('live_sharer_id') }).filter(([, value]) => value)
  return toPath(COMPLAINT_PATH, Object.fromEntries(known))
}

export const openComplaint = () => openComplaintAbout()
