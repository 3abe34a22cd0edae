import { callUni } from '../callUni'

const REFUSAL_MS = 1000

/** The system reports only the failure of a hand-over to another app, so a short silence counts as success. */
export async function unlessRefused(start: (fail: (failure: unknown) => void) => void) {
  await callUni<void>(({ success, fail }) => {
    start(fail)
    setTimeout(success, REFUSAL_MS)
  })
}
