import { toast } from '@/platform/feedback'
import { createLogger } from '@/utils/logger'

const log = createLogger('liveStreamingMpShare')

/** Tells the user what is missing and gives the error to end with. */
export function missing(what: string, text: string) {
  toast(text)
  return new Error(`missing ${what}`)
}

/** For `.catch`: tells the user, and passes the failure on. */
export const reportAs = (request: string, text: string) => (error: unknown) => {
  log.warn(request, error)
  toast(text)
  throw error
}
