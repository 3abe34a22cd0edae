import { once } from 'node:events'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { getRequestListener } from '@hono/node-server'
import { serveStatic } from '@hono/node-server/serve-static'
import { Hono } from 'hono'
import { WebSocketServer } from 'ws'
import './console'
import { Refusal } from './core/answers'
import { randomLatency } from './core/latency'
import { serveRest } from './core/rest'
import { socketHandlers, web } from './core/web'
import './im/server'
import './rest'

export interface Sandbox {
  url: string
  close(): Promise<void>
}

/** Serves the outside world and the app's bundle on one loopback origin. Port 0 takes any free port. */
export async function startSandbox({ port = 0, bundle }: { port?: number; bundle: string }): Promise<Sandbox> {
  const app = new Hono()
  if (process.env.LATENCY) app.use('/api/*', randomLatency(Number(process.env.LATENCY)))
  app
    .use(serveRest)
    .route('/', web)
    // The web chat's tags name the web build as it is released, under "/web".
    .on('GET', ['/web', '/web/'], serveStatic({ root: bundle, path: 'index.html' }))
    // Their names change with their content. Without this, every opening of the app reads and compiles them anew.
    .use('/assets/*', (context, next) => {
      context.header('Cache-Control', 'max-age=31536000, immutable')
      return next()
    })
    .use(serveStatic({ root: bundle }))
    .onError((error, context) => {
      if (error instanceof Refusal) return Response.json({ msg: error.message }, { status: error.status })
      // A bug in a handler must fail the journey that met it, as a missing handler does.
      console.error(error)
      return context.json({ code: 501, msg: `Sandbox fault: ${error.message}` }, 501)
    })

  const sockets = new WebSocketServer({ noServer: true })
  const server = createServer(getRequestListener(app.fetch, { overrideGlobalObjects: false }))
  server.on('upgrade', (request, connection, head) => {
    const handle = socketHandlers.get(request.url?.split('?')[0] ?? '')
    if (handle) sockets.handleUpgrade(request, connection, head, handle)
    else connection.destroy()
  })
  await once(server.listen(port, '127.0.0.1'), 'listening')

  return {
    url: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    async close() {
      sockets.clients.forEach((socket) => socket.terminate())
      server.close().closeAllConnections()
      await once(server, 'close')
    },
  }
}
