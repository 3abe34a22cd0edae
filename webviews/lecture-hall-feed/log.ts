/*
 * Gives the feed's modules one shared logger under one name.
 */
import { createLogger } from '@/utils/logger'

export const log = createLogger('lecture-feed')
