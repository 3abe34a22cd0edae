import { splitAddress, toQueryString } from '@/utils/url'
import { createDialogs } from './dialogs'
import { createFiles } from './files'
import { inert } from './inert'
import { createNetwork } from './network'
import type { Screen, ScreenState } from './screen'
import { createServices } from './services'
import { createListeners, createWebviews, VIEW_URL, type Listener } from './webviews'

const SYSTEM_NAMES = { android: 'Android', ios: 'iOS', harmonyos: 'HarmonyOS' }

export type PhoneOs = keyof typeof SYSTEM_NAMES

export interface Phone {
  /** The folder of the release. */
  release: string
  origin: string
  /** Where the app starts. */
  address: string
  osName: PhoneOs
  screen: Screen
  /** What the app finds in its storage, beside what it has `stored` itself when it ran before. */
  storage?: object
  /**
   * Passing the same map to the next launch keeps the app's storage; without it each phone starts
   * empty.
   */
  stored?: Map<string, string>
  /** Collects what the app logs as an error. */
  faults?: string[]
}

/** The native half of a phone: storage, network, other apps, and what the system draws around the web views. */
export function createNativeSide(
  { release, origin, address, osName, screen, stored = new Map() }: Phone,
  later: (task: () => void, ms?: number) => void,
) {
  const { path, query } = splitAddress(address)
  const network = createNetwork(origin)
  const events = createListeners()
  const keys = createListeners()
  const pushes = createListeners()
  // Ids of the web views added to the tab bar; the bar is drawn only while one of them is the
  // current page.
  const tabPages = new Set<string>()
  // `choose` does nothing until the framework sets its own listener through `onClick`.
  const tabBar = { shown: true, items: [] as { text: string }[], selected: 0, choose: (() => undefined) as Listener }
  const state: ScreenState = { webviews: [], dialogs: [] }
  const clipboard = { text: '' }
  /** How the app was last brought to the front. */
  let opened = {}
  let isStale = false

  /** Shows what has changed, once for all changes of a step. */
  function redraw() {
    // The first change queues a microtask and later ones in the same step return here, so three
    // changes in a row give one drawing, made from the final state.
    if (isStale) return
    isStale = true
    queueMicrotask(() => {
      // Cleared before drawing, so that a change made from here on queues a drawing of its own.
      isStale = false
      const hasTabs = tabBar.shown && tabPages.has(webviews.page())
      const tabs = tabBar.items.map(({ text }, index) => ({ text, selected: index === tabBar.selected }))
      screen.draw({ ...state, tabs: hasTabs ? tabs : undefined })
    })
  }

  function change(changes: Partial<typeof tabBar>) {
    Object.assign(tabBar, changes)
    redraw()
  }

  const leave = () => events.tell('pause')
  const comeBack = () => events.tell('resume')

  const dialogs = createDialogs(state, redraw, later)
  const files = createFiles(release, origin)
  const webviews = createWebviews(state, screen, redraw, later)

  /** The system's page that reads a code; what it reads is typed. */
  function createScanner(id: string) {
    const listeners = createListeners()
    return inert({
      id,
      addEventListener: listeners.add,
      close: () => listeners.tell('close'),
      async show() {
        const { index, value } = await dialogs.ask({ title: '扫码', buttons: ['取消', '确定'], value: '' })
        // Only button 1 hands over the typed text; cancel (0) and the back key (-1) both count as
        // cancelled. The outcome travels as a `plusMessage` event carrying the scanner's id as its
        // page, not as a return value.
        const data = index === 1 ? { event: 'marked', detail: { result: value } } : { event: 'cancel' }
        events.tell('plusMessage', { data: { __message: { __page: id, data } } })
      },
    })
  }

  const runtime = inert({
    arguments: '',
    appid: 'app',
    // `system` is declared further down, which works because this runs only when the app asks.
    getProperty: (_: string, done: Listener) => done({ version: system.appVersion, versionCode: '1' }),
    isApplicationExist: () => true,
    openFile: (path: string) => void dialogs.ask({ title: '打开文件', text: path, buttons: ['确定'] }),
    openURL: (url: string) => void dialogs.ask({ title: '打开链接', text: url, buttons: ['确定'] }),
  })
  const plus = inert({
    ...createServices({ origin, osName, ask: dialogs.ask, leave, comeBack }),
    ...files.plus,
    os: inert({ name: SYSTEM_NAMES[osName], version: '14', language: 'zh-CN' }),
    screen: inert({ scale: 3, getCurrentSize: () => ({ resolutionWidth: 390, resolutionHeight: 844 }) }),
    navigator: inert({
      isImmersedStatusbar: () => true,
      getStatusbarHeight: () => 24,
      getSafeAreaInsets: () => ({ top: 24, bottom: 0, deviceBottom: 0 }),
    }),
    runtime,
    key: inert({ addEventListener: keys.add, removeEventListener: keys.remove }),
    globalEvent: inert({ addEventListener: events.add, removeEventListener: events.remove }),
    nativeUI: dialogs.nativeUI,
    storage: {
      // A missing key gives null rather than the map's undefined, while a stored empty string
      // stays an empty string.
      getItem: (key: string) => stored.get(key) ?? null,
      setItem: (key: string, value: string) => stored.set(key, value),
      removeItem: (key: string) => stored.delete(key),
      clear: () => stored.clear(),
    },
    webview: inert({
      getLaunchWebview: () => webviews.find('1'),
      getWebviewById: webviews.find,
      // A call without an address gets the scanner instead of a web view.
      create: (url: string, id: string, style?: object, extras?: object) =>
        url ? webviews.create(url, id, style, extras) : createScanner(id),
    }),
  })

  const system = {
    osName,
    osVersion: '17.2',
    platform: osName,
    uniPlatform: 'app',
    appVersion: '9.9.9',
    osLanguage: 'zh-CN',
    deviceBrand: '',
    deviceModel: '',
  }
  // What `requireModule` hands out by name; an unknown name gives an inert object, so the caller
  // can still use it.
  const modules: Record<string, unknown> = {
    stream: network.stream,
    'uni-webSocket': network.webSocket,
    globalEvent: inert({ addEventListener: events.add }),
    'uni-tabview': inert({
      // The id is noted before the callback runs, so the page already counts as a tab when the
      // framework goes on.
      append({ id }: { id: string }, done: Listener) {
        tabPages.add(id)
        done({ code: 0 })
      },
      switchSelect: ({ index }: { index: number }) => change({ selected: index }),
      onClick: (choose: Listener) => change({ choose }),
      showTabBar: () => change({ shown: true }),
      hideTabBar: () => change({ shown: false }),
    }),
    clipboard: inert({
      getString: (done: Listener) => done({ result: 'success', data: clipboard.text }),
      setString: (text: string) => (clipboard.text = text),
    }),
    'JG-JPush': inert({
      addNotificationListener: (listener: Listener) => pushes.add('notification', listener),
      getRegistrationID: (done: Listener) => done({ registerID: 'phone' }),
    }),
    plus: inert({
      // The start page is given without its leading slash. `opened` is spread last, so what a link
      // has set since is added to the start values or replaces them.
      getRedirectInfo: () => ({ path: path.slice(1), query: toQueryString(query), ...opened }),
      getSystemInfoSync: () => system,
      getLanguage: () => 'zh-CN',
    }),
  }

  // Asking, writing and downloading return their result to the screen; the other messages are
  // passed on without one. A question from a page stays pending until a later `answer` message, or
  // the back key, settles it by the dialog's id.
  screen.listen(({ name, detail }) => {
    if (name === 'message') events.tell('plusMessage', { data: detail })
    if (name === 'tab') tabBar.choose({ index: detail })
    if (name === 'back') keys.tell('backbutton')
    if (name === 'inner') webviews.setInner(detail)
    if (name === 'ask') return dialogs.ask(detail)
    if (name === 'write') return files.write(detail.path, Buffer.from(detail.base64, 'base64'))
    if (name === 'download') return files.download(detail.url, detail.target)
    if (name === 'answer') dialogs.answer(detail.id, detail)
  })

  return {
    globals: { plus, weex: { config: inert(), requireModule: (name: string) => modules[name] ?? inert() } },
    network,

    // Sets the tabs and opens the first web view, under the id `1` by which `getLaunchWebview`
    // finds it.
    switchOn(items: { text: string }[]) {
      change({ items })
      webviews.create(VIEW_URL, '1')
    },

    /** Android's back key, which the arrow in the title bar stands for. */
    pressBack: () => dialogs.dismiss() || keys.tell('backbutton'),
    leave,
    comeBack,

    // The link is stored while the app is paused and before `newintent` and `resume` are told, so
    // that listeners to either already find it.
    openLink(link: string) {
      leave()
      // The app's script on HarmonyOS runs without `plus`, so there the link goes into
      // `getRedirectInfo`; elsewhere it becomes `plus.runtime.arguments`.
      if (osName === 'harmonyos') opened = { userAction: true, appScheme: link }
      else Reflect.set(runtime as object, 'arguments', link)
      events.tell('newintent')
      comeBack()
    },

    tapNotification(payload: object) {
      leave()
      // The tap is told between pause and resume, as for an app fetched from the background. The
      // payload is spread last, so a test can also replace the event type.
      pushes.tell('notification', { notificationEventType: 'notificationOpened', ...payload })
      comeBack()
    },

    clipboard,
    notices: dialogs.notices,
    stored,
  }
}
