import { onScopeDispose } from 'vue'
import { topPage } from '@/platform/navigation'
import { holdInput } from '@/platform/leadAway'

type Holds = () => boolean

/** What the user has filled in and not sent yet, with the page on which that was. */
const unsent = new Map<Holds, unknown>()

holdInput(() => [...unsent.keys()].some((holds) => holds()))

/** `holds` tells whether the control still has something that would be lost. */
export const trackInput = (holds: Holds) => ({
  note: () => void unsent.set(holds, topPage()),
  forget: () => void unsent.delete(holds),
})

/** For a control on which the user chooses something worth keeping. Call the result at each choice. Typing is noted by itself. */
export function useUserInput(holds: Holds) {
  const { note, forget } = trackInput(holds)
  onScopeDispose(forget)
  return note
}

/** A form has been sent, so its page may close without a question. */
export function forgetInput(page = topPage()) {
  for (const [holds, filledOn] of unsent) if (filledOn === page) unsent.delete(holds)
}
