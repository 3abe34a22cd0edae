import { toPath } from '@/platform/navigation'
import { storage } from '@/platform/storage'

/** Opens the complaint form, naming whoever shared the live or course that the user came by. */
export function openComplaint() {
  const sharerId = storage.get('live_sharer_id')
  return toPath('/pages/live/files/complain/index', sharerId ? { sharer_id: sharerId } : {})
}
