/*
 * Keeps the app's stack of pages and writes it into the shared `state` that the screen draws.
 * `create` registers a web view and returns the object by which the framework controls it.
 * Showing, hiding, closing and restyling all pass through the one inner `show`, which works out
 * the top web view and the title bar and then redraws. Views inside a page live in the same list,
 * marked by their `host`, and change through `setInner`.
 */
import { inert } from './inert'
import type { Screen, ScreenState, WebviewState } from './screen'

export type Listener = (event?: unknown) => void

interface TitleBar {
  titleText?: string
  autoBackButton?: boolean
}

interface Style {
  titleNView?: false | TitleBar
}

export const VIEW_URL = '_www/__uniappview.html'

export function createListeners() {
  const listeners: Record<string, Listener[]> = {}
  return {
    add: (event: string, listener: Listener) => void (listeners[event] ??= []).push(listener),
    // Makes a new array, so a listener that removes itself while being told does not make `tell`
    // skip the next one.
    remove: (event: string, listener: Listener) =>
      void (listeners[event] = (listeners[event] ?? []).filter((other) => other !== listener)),
    tell: (event: string, detail?: unknown) => listeners[event]?.forEach((listener) => listener(detail)),
  }
}

/** The app's pages, each a web view. `state` says which there are, which is on top, and what its title bar shows. */
export function createWebviews(
  state: ScreenState,
  screen: Screen,
  redraw: () => void,
  later: (task: () => void) => void,
) {
  const objects = new Map<string, unknown>()
  const styles = new Map<string, Style>()
  let shown: string[] = []

  /** The page on top; what a `<web-view>` shows covers it. */
  function show(ids: string[]) {
    shown = ids
    const page = ids.at(-1) ?? ''
    // With pages 1 and 2 shown and a visible inner view hosted by 2, the inner view is on top, yet
    // the title bar is still that of page 2.
    const inner = state.webviews.find(({ host, hidden }) => host === page && !hidden)
    state.top = inner?.id ?? page
    const bar = styles.get(page)?.titleNView
    state.title = bar ? { text: bar.titleText ?? '', back: Boolean(bar.autoBackButton) } : undefined
    redraw()
  }

  function create(url: string, id: string, style: Style = {}, extras: object = {}) {
    const listeners = createListeners()
    const others = () => shown.filter((other) => other !== id)
    const object = inert({
      ...extras,
      id,
      evalJS: (script: string) => screen.run(id, script),
      children: () => state.webviews.filter(({ host }) => host === id).map(controlInner),
      getStyle: () => style,
      setStyle({ titleNView, ...changes }: Style) {
        Object.assign(style, changes)
        // False takes the bar away, undefined leaves it alone, and an object changes only the
        // fields it names.
        if (titleNView !== undefined) style.titleNView = titleNView && { ...(style.titleNView || {}), ...titleNView }
        show(shown)
      },
      addEventListener: listeners.add,
      removeEventListener: listeners.remove,
      show(_animation: string, _duration: number, done?: () => void) {
        // Moves the page to the end without doubling it: showing 1 over 1, 2 gives 2, 1.
        show([...others(), id])
        if (done) later(done)
      },
      hide: () => show(others()),
      close() {
        // Views hosted by the page go with it. Listeners are told last, when `find` and the stack
        // no longer know the page.
        state.webviews = state.webviews.filter((webview) => webview.id !== id && webview.host !== id)
        objects.delete(id)
        show(others())
        listeners.tell('close')
      },
    })
    styles.set(id, style)
    objects.set(id, object)
    // A new web view is listed, so it can load, but joins the stack only when its `show` is
    // called.
    state.webviews.push({ id, url })
    redraw()
    return object
  }

  /** What a `<web-view>` shows; without an address it is gone. */
  function setInner(inner: WebviewState) {
    // Replaces any entry of the same id, so one function serves to add, change and remove.
    state.webviews = state.webviews.filter(({ id }) => id !== inner.id)
    if (inner.url) state.webviews.push(inner)
    show(shown)
  }

  const controlInner = (inner: WebviewState) =>
    inert({
      id: inner.id,
      evalJS: (script: string) => screen.run(inner.id, script),
      show: () => setInner({ ...inner, hidden: false }),
      hide: () => setInner({ ...inner, hidden: true }),
      canBack: (answer: Listener) => answer({ canBack: false }),
    })

  return { create, find: (id: string) => objects.get(id), page: () => shown.at(-1) ?? '', setInner }
}
