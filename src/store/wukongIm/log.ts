import { createLogger } from '@/utils/logger'

export const log = createLogger('wukongIm')

/** Runs a step whose failure must not stop the next one. */
export function orWarn(warning: string, step: () => unknown) {
  try {
    step()
  } catch (error) {
    log.warn(warning, error)
  }
}
