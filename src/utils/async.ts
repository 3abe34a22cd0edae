export const sleep = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms))

/** Rejects when the task has not settled in time. For what a phone may never answer. */
export const within = <T>(ms: number, task: Promise<T>) =>
  Promise.race([task, sleep(ms).then(() => Promise.reject(new Error(`No answer within ${ms} ms`)))])

/** For `.catch(ignore)`, where a failure changes nothing or has been shown already. */
export const ignore = () => undefined

/** Tests at once and then `tries` more times; resolves with whether the condition came true. */
export async function pollUntil(condition: () => boolean, { tries, everyMs }: { tries: number; everyMs: number }) {
  for (let left = tries; left > 0 && !condition(); left--) await sleep(everyMs)
  return condition()
}

/** Numbers overlapping loads, so that each can tell whether a newer one has started since. */
export function createLatest() {
  let newest = 0
  return {
    /** Starts a load and returns its test "am I still the newest?". */
    begin() {
      const mine = ++newest
      return () => mine === newest
    },
    /** Supersedes every running load. */
    cancel: () => void newest++,
  }
}

/**
 * Lets `task` run only once at a time, with a pause after each run. All calls that come meanwhile share one run after it.
 */
export function oneAtATime(task: () => Promise<unknown>, pauseMs: number) {
  let isRunning = false
  let isOwed = false

  return async function run() {
    isOwed = true
    if (isRunning) return
    isRunning = true
    try {
      while (isOwed) {
        isOwed = false
        await task()
        await sleep(pauseMs)
      }
    } finally {
      isRunning = false
    }
  }
}
