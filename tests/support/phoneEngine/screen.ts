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
  /** For a dialog with a field. */
  value?: string
}

export interface ScreenState {
  webviews: { id: string; url: string }[]
  /** What a `<web-view>` shows within another page. */
  inner: { id: string; host: string }[]
  /** The web view that is shown. */
  top?: string
  title?: { text: string; back: boolean }
  tabs?: { text: string; selected: boolean; badge?: string }[]
  /** The text of the toast or of the loading overlay. */
  notice?: string
  dialogs: Dialog[]
}

export type ScreenEvent =
  | { name: 'message'; detail: unknown }
  | { name: 'tab'; detail: number }
  | { name: 'back'; detail?: undefined }
  | { name: 'answer'; detail: { id: string; index: number; value?: string } }

export interface Screen {
  listen(listener: (event: ScreenEvent) => void): void
  draw(state: ScreenState): void
  /** Runs a script in a web view. */
  run(webview: string, script: string): void
}

const FOLDER = 'tests/support/phoneEngine'

/** Draws a phone in a browser window, where each page of the app is a frame with the framework's view layer. */
export async function createScreen(page: Page, release: string, origin: string) {
  const folder = pathToFileURL(resolve(release)).href
  let hear: (event: ScreenEvent) => void = () => undefined

  await page.exposeBinding('phoneEvent', (_, event: ScreenEvent) => hear(event))
  await page.addInitScript({ path: `${FOLDER}/webView.js` })
  await page.route(/^https?:/, async (route) =>
    route.fulfill({ response: await route.fetch({ url: onSandbox(route.request().url(), origin) }) }),
  )

  const screen: Screen = {
    listen: (listener) => void (hear = listener),
    draw(state) {
      const webviews = state.webviews.map(({ id, url }) => ({ id, url: url.replace(/^_www/, folder) }))
      void page.evaluate(`draw(${JSON.stringify({ ...state, webviews })})`)
    },
    // A phone, too, drops what it is to run in a web view that has not loaded yet.
    run: (webview, script) => void page.frame({ name: webview })?.evaluate(script).catch(ignore),
  }

  /** Switches the screen on, or off and on again. */
  const start = () => page.goto(pathToFileURL(resolve(FOLDER, 'screen.html')).href)
  return { screen, start }
}
