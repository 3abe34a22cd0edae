/*
 * Creates the logger for the voice call, named voice-call-h5.
 */
import { createLogger } from '@/utils/logger'

export const log = createLogger('voice-call-h5')
