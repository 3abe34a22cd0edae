import { WebSocket } from 'ws'

type Listener = (event: object) => void

const NO_ANSWER = -1

/** A release names placeholder hosts; they all lead to the sandbox, which keeps its object storage under "/oss". */
export const onSandbox = (url: string, origin: string) =>
  url.replace(/^\w+:\/\/([\w-]+)\.oss-([\w-]+)\.[^/]+/, `${origin}/oss/$2/$1`).replace(/^\w+:\/\/[^/]+/, origin)

/** The seed's pictures have no origin, so the framework would take them for files of the release. */
export const withFullPictures = (json: string) =>
  json.replace(/(?<=[",])(?=\/(media|uploads|oss)\/)/g, 'https://files.invalid')

export function createNetwork(origin: string) {
  const heard: Record<string, Listener> = {}
  const sockets = new Map<string, WebSocket>()
  const hear = (event: string) => (listener: Listener) => (heard[event] = listener)
  const state = { waiting: 0, closed: false }

  const stream = {
    async fetch({ url, ...request }: RequestInit & { url: string }, answer: Listener) {
      // What ran as the phone was switched off must not reach the next one's server.
      if (state.closed) return
      state.waiting++
      const result = await fetch(onSandbox(url, origin), request)
        .then(async (response) => ({
          ok: response.ok,
          status: response.status,
          data: withFullPictures(await response.text()),
        }))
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
