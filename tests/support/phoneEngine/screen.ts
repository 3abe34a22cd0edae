import { resolve } from 'node:path'
import { pathToFileURL } from 'node:url'
import type { Page } from '@playwright/test'
import { ignore } from '@/utils/async'
import { onSandbox } from './network'

export interface Dialog {
  id: string
  title: string
  text?: string
  buttons: string[]
  /** For a dialog with a field, in which the user types or chooses one of the options. */
  value?: string
  options?: string[]
}

export interface WebviewState {
  id: string
  url: string
  /** The id of the page whose `<web-view>` shows this one. */
  host?: string
  hidden?: boolean
  hasPlus?: boolean
}

export interface ScreenState {
  webviews: WebviewState[]
  /** The web view that is shown. */
  top?: string
  title?: { text: string; back: boolean }
  tabs?: { text: string; selected: boolean }[]
  /** The text of the toast or of the loading overlay. */
  notice?: string
  dialogs: Dialog[]
}

export type ScreenEvent =
  /** A message of the view layer. */
  | { name: 'message'; detail: unknown }
  | { name: 'inner'; detail: WebviewState }
  | { name: 'ask'; detail: Omit<Dialog, 'id'> }
  | { name: 'answer'; detail: { id: string; index: number; value?: string } }
  | { name: 'write'; detail: { path: string; base64: string } }
  | { name: 'download'; detail: { url: string; target: string } }
  | { name: 'tab'; detail: number }
  | { name: 'back'; detail?: undefined }

/** Its result answers whoever told of the event. */
type Listener = (event: ScreenEvent) => unknown

export interface Screen {
  listen(listener: Listener): void
  draw(state: ScreenState): void
  /** Runs a script in a web view. */
  run(webview: string, script: string): void
}

const FOLDER = 'tests/support/phoneEngine'

/** Draws a phone in a browser window, where each page of the app is a frame with the framework's view layer. */
export async function createScreen(page: Page, release: string, origin: string) {
  const folder = pathToFileURL(resolve(release)).href
  let hear: Listener = ignore

  await page.exposeBinding('phoneEvent', (_, event: ScreenEvent) => hear(event))
  await page.addInitScript({ path: `${FOLDER}/webView.js` })
  await page.route(
    ({ href }) => /^https?:/.test(href) && !href.startsWith(origin),
    (route) =>
      route.fulfill({
        status: 302,
        headers: { location: onSandbox(route.request().url(), origin), 'access-control-allow-origin': '*' },
      }),
  )

  const screen: Screen = {
    listen: (listener) => void (hear = listener),
    draw(state) {
      const webviews = state.webviews.map(({ url, ...view }) => ({ ...view, url: url.replace(/^_www/, folder) }))
      void page.evaluate(`draw(${JSON.stringify({ ...state, webviews })})`)
    },
    // A phone, too, drops what it is to run in a web view that has not loaded yet.
    run: (webview, script) => void page.frame({ name: webview })?.evaluate(script).catch(ignore),
  }

  /** Switches the screen on, or off and on again. */
  const start = () => page.goto(pathToFileURL(resolve(FOLDER, 'screen.html')).href)
  return { screen, start }
}
