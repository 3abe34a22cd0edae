const FIRST_MS = 8000
const LONGEST_MS = 60_000

/**
 * How long to wait after so many failures, by default as long as ever. At random, since all viewers lose the server in the
 * same second.
 */
export const retryPause = (failures = Infinity) =>
  Math.min(FIRST_MS * 2 ** (failures - 1), LONGEST_MS) * (0.5 + Math.random())
