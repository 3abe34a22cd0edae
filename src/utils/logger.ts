/* eslint-disable no-console */

// A failed call may carry its whole request, so only its message is written: tokens and ID numbers stay out of the log.
function describe(detail: unknown) {
  if (typeof detail !== 'object' || detail === null) return detail
  const { message, errMsg, msg } = detail as Record<string, unknown>
  return [message, errMsg, msg].find((text) => typeof text === 'string') ?? '(details withheld)'
}

/** Console lines tagged with their module, such as "[wukongIm] 连接成功". */
export function createLogger(tag: string) {
  const writer =
    (level: 'log' | 'warn' | 'error') =>
    (message: string, ...details: unknown[]) =>
      console[level](`[${tag}] ${message}`, ...details.map(describe))

  return { info: writer('log'), warn: writer('warn'), error: writer('error') }
}
