import { effectScope } from 'vue'

/** Runs a composable as a page's set-up would; `leave` unloads that page. */
export function inPage<T>(setup: () => T) {
  const scope = effectScope()
  return { result: scope.run(setup) as T, leave: () => scope.stop() }
}

/** A promise that the test settles when it likes, to put answers in any order. */
export function deferred<T>() {
  let resolve!: (value: T) => void
  let reject!: (error: unknown) => void
  const promise = new Promise<T>((...settlers) => ([resolve, reject] = settlers))
  return { promise, resolve, reject }
}
