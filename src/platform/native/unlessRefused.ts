import { callUni } from '../callUni'

const REFUSAL_MS = 1000

/** For a hand-over to another app, of which the system reports only a failure: a moment's silence counts as success. */
export async function unlessRefused(start: (fail: (failure: unknown) => void) => void) {
  await callUni<void>(({ success, fail }) => {
    start(fail)
    setTimeout(success, REFUSAL_MS)
  })
}
