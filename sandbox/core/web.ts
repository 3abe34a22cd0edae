import type { IncomingMessage } from 'node:http'
import { Hono } from 'hono'
import type { WebSocket } from 'ws'

/** For what is not in the catalogue: pictures, streams, object storage and the pages of outside parties. */
export const web = new Hono()

type SocketHandler = (socket: WebSocket, request: IncomingMessage) => void

export const socketHandlers = new Map<string, SocketHandler>()

export const onSocket = (path: string, handle: SocketHandler) => void socketHandlers.set(path, handle)
