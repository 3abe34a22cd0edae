import { createLogger } from '@/utils/logger'

export const log = createLogger('livePusher')

/** For `.catch(logFailure('what'))`, where the broadcast goes on without it. */
export const logFailure = (what: string) => (error: unknown) => void log.warn(what, error)
