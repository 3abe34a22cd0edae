import { WebSocket } from 'ws'
import { splitAddress, toQueryString } from '@/utils/url'

type Listener = (event: object) => void

const NO_ANSWER = -1

/** Has the given members; any other is a function that does nothing, and so on down. */
function inert(members: object = {}): unknown {
  return new Proxy(() => undefined, {
    apply: () => inert(),
    get(_, name) {
      if (name in members) return Reflect.get(members, name)
      if (name === Symbol.toPrimitive || name === 'toJSON') return () => ''
      return typeof name === 'symbol' || /^(then|nvue|loaded|__.*)$/.test(name) ? undefined : inert()
    },
    set: (_, name, value) => Reflect.set(members, name, value),
  })
}

/** A release names placeholder hosts; they all lead to the sandbox. */
const onSandbox = (url: string, origin: string) => url.replace(/^\w+:\/\/[^/]+/, origin)

function createNetwork(origin: string) {
  const heard: Record<string, Listener> = {}
  const sockets = new Map<string, WebSocket>()
  const hear = (event: string) => (listener: Listener) => (heard[event] = listener)
  const state = { waiting: 0, closed: false }

  const stream = {
    async fetch({ url, ...request }: RequestInit & { url: string }, answer: Listener) {
      state.waiting++
      const result = await fetch(onSandbox(url, origin), request)
        .then(async (response) => ({ ok: response.ok, status: response.status, data: await response.text() }))
        .catch(() => ({ status: NO_ANSWER }))
      if (!state.closed) answer({ ...result, headers: {} })
      state.waiting--
    },
  }

  const webSocket = {
    onopen: hear('open'),
    onmessage: hear('message'),
    onerror: hear('error'),
    onclose: hear('close'),
    WebSocket({ id, url }: { id: string; url: string }) {
      const socket = new WebSocket(onSandbox(url, origin))
      const tell = (event: string, fields = {}) => state.closed || heard[event]?.({ id, ...fields })
      for (const event of ['open', 'error', 'close']) socket.on(event, () => tell(event))
      socket.on('message', (bytes: Buffer) => tell('message', { data: { base64: bytes.toString('base64') } }))
      sockets.set(id, socket)
    },
    send: ({ id, data }: { id: string; data: { base64: string } }) =>
      sockets.get(id)?.send(Buffer.from(data.base64, 'base64')),
    close: ({ id }: { id: string }) => sockets.get(id)?.close(),
  }

  function close() {
    state.closed = true
    sockets.forEach((socket) => socket.terminate())
  }

  return { stream, webSocket, close, isQuiet: () => state.waiting === 0 }
}

/** The native half of a phone: real storage and network, and a screen that only takes note. */
export function createNativeSide(origin: string, address: string, osName: string, onWebview: (id: string) => void) {
  const { path, query } = splitAddress(address)
  const network = createNetwork(origin)
  const stored = new Map<string, string>()
  const drawn: string[] = []
  const webviews = new Map<string, unknown>()

  function webview(id: string) {
    const members = { id, evalJS: (script: string) => drawn.push(script), children: () => [], getStyle: () => ({}) }
    if (!webviews.has(id)) {
      webviews.set(id, inert(members))
      onWebview(id)
    }
    return webviews.get(id)
  }

  const plus = inert({
    os: inert({ name: 'Android', version: '14', language: 'zh-CN' }),
    screen: inert({ scale: 3, getCurrentSize: () => ({ resolutionWidth: 390, resolutionHeight: 844 }) }),
    navigator: inert({ getStatusbarHeight: () => 24, getSafeAreaInsets: () => ({ top: 24, bottom: 0 }) }),
    runtime: inert({ arguments: '', appid: 'app' }),
    storage: {
      getItem: (key: string) => stored.get(key) ?? null,
      setItem: (key: string, value: string) => stored.set(key, value),
      removeItem: (key: string) => stored.delete(key),
      clear: () => stored.clear(),
    },
    webview: inert({
      getLaunchWebview: () => webview('1'),
      getWebviewById: webview,
      create: (_url: string, id: string) => webview(id),
    }),
  })

  const system = {
    osName,
    platform: osName,
    uniPlatform: 'app',
    osLanguage: 'zh-CN',
    deviceBrand: '',
    deviceModel: '',
  }
  const modules: Record<string, unknown> = {
    stream: network.stream,
    'uni-webSocket': network.webSocket,
    plus: inert({
      getRedirectInfo: () => ({ path: path.slice(1), query: toQueryString(query) }),
      getSystemInfoSync: () => system,
    }),
  }
  const weex = inert({ requireModule: (name: string) => modules[name] ?? inert() })

  return { globals: { plus, weex }, network, drawn }
}
