import { createLogger } from '@/utils/logger'

export const log = createLogger('liveHybrid')

/** For `.catch(logFailure('what'))`, where the room goes on without it. */
export const logFailure = (what: string) => (error: unknown) => void log.warn(what, error)
