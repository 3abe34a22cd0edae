/*
 * Keeps a phone's screen as plain text: scripts sent to web views pile up in order, and drawing a
 * web view for the first time makes it report itself ready, as a loaded page would.
 */
import type { Screen, ScreenEvent } from './screen'

/** A screen that only notes what it is sent. */
export function createNotes() {
  const notes: string[] = []
  const loaded = new Set<string>()
  let hear: (event: ScreenEvent) => unknown = () => undefined

  function load(id: string) {
    if (loaded.has(id)) return
    loaded.add(id)
    const args = { type: 'onWebviewReady', data: {}, pageId: id }
    // Sent from a timer, so it arrives after the draw call that caused it has returned.
    setTimeout(() => hear({ name: 'message', detail: { type: 'subscribeHandler', args } }))
  }

  const screen: Screen = {
    listen: (listener) => void (hear = listener),
    draw: ({ webviews }) => webviews.forEach(({ id }) => load(id)),
    run: (_, script) => void notes.push(script),
  }
  return { screen, drawn: () => notes.join('\n') }
}
