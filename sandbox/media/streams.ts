/*
 * Serves one short clip as an endless live stream for whatever id is asked, either as FLV pushed
 * over an open connection or as an HLS playlist whose segments are all the same file. A map of
 * troubles by stream id decides whether a request is answered and whether data flows, while a
 * second map tracks the open FLV connections. The exported controls change both, and a reset cuts
 * the connections that are left.
 */
import { readFileSync } from 'node:fs'
import type { ServerResponse } from 'node:http'
import type { HttpBindings } from '@hono/node-server'
import { RESPONSE_ALREADY_SENT } from '@hono/node-server/utils/response'
import type { Id } from '@/api/types/common'
import { defineState, onReset } from '../core/state'
import { web } from '../core/web'
import { CLIP_MS, flvBetween, flvOpening } from './flvLoop'

/** Like a real server, a stream opens with the seconds just past, so that the picture comes at once. */
const HEAD_START_MS = 2000
const SEND_EVERY_MS = 200
const PLAYLIST_SEGMENTS = 3

const segment = readFileSync('sandbox/media/clip/clip.mpegts')
const troubles = defineState(() => new Map<string, 'down' | 'stalled'>())
const connections = new Map<ServerResponse, string>()

/** The address of an endless live stream; any id has one. */
export const streamUrl = (id: Id, format: 'flv' | 'm3u8' = 'flv') => `/media/live/${id}.${format}`

/** How many players are reading FLV streams now. */
export const openStreamCount = () => connections.size

/**
 * Marks the stream as down before cutting its players, so that one that reconnects at once gets a
 * 404. Ids are compared as strings because the route yields strings.
 */
export function breakStream({ id }: { id: Id }) {
  troubles().set(String(id), 'down')
  for (const [connection, stream] of connections) if (stream === String(id)) connection.destroy()
}

/**
 * Differs from breakStream only in how players are let go: end finishes the response properly,
 * where destroy drops the socket in the middle.
 */
export function closeStream({ id }: { id: Id }) {
  troubles().set(String(id), 'down')
  for (const [connection, stream] of connections) if (stream === String(id)) connection.end()
}

/**
 * Connections stay open but receive no more data. New FLV players still get the opening seconds,
 * and playlists are answered as usual.
 */
export const stallStream = ({ id }: { id: Id }) => void troubles().set(String(id), 'stalled')

export const restoreStream = ({ id }: { id: Id }) => void troubles().delete(String(id))

onReset(() => connections.forEach((_, connection) => connection.destroy()))

function sendAtLivePace(id: string, connection: ServerResponse) {
  let sentMs = HEAD_START_MS
  let lastTick = Date.now()
  connection.writeHead(200, {
    'content-type': 'video/x-flv',
    'cache-control': 'no-store',
    // On phones the player's page is a file.
    'access-control-allow-origin': '*',
  })
  connection.write(Buffer.concat([flvOpening, flvBetween(0, sentMs)]))

  // Sends as much footage as time has really passed, not a fixed 200 ms, so a late timer causes no
  // drift: a tick after 230 ms sends 230 ms.
  const timer = setInterval(() => {
    const elapsed = Date.now() - lastTick
    lastTick += elapsed
    // The clock has already moved on at this point but sentMs has not. After a stall of 5 seconds
    // the stream therefore resumes where it stopped, without a burst of 5 seconds.
    if (troubles().has(id)) return
    connection.write(flvBetween(sentMs, sentMs + elapsed))
    sentMs += elapsed
  }, SEND_EVERY_MS)

  connections.set(connection, id)
  // Runs for players that leave as well as for connections ended or destroyed here; without it the
  // timer would go on writing to a closed response.
  connection.on('close', () => {
    clearInterval(timer)
    connections.delete(connection)
  })
}

/** A sliding window over the repeated clip. Every repeat starts its time stamps again, hence the discontinuities. */
function playlist(id: string) {
  // Counts whole clip lengths since the process started, so the numbers never go back. If 7 have
  // passed, the window lists segments 7, 8 and 9 and moves on by one with the next clip length.
  const first = Math.floor(performance.now() / CLIP_MS)
  const seconds = CLIP_MS / 1000
  const segments = Array.from(
    { length: PLAYLIST_SEGMENTS },
    (_, index) => `#EXTINF:${seconds},\n${id}.${first + index}.ts`,
  )
  return [
    '#EXTM3U',
    '#EXT-X-VERSION:3',
    `#EXT-X-TARGETDURATION:${seconds}`,
    `#EXT-X-MEDIA-SEQUENCE:${first}`,
    `#EXT-X-DISCONTINUITY-SEQUENCE:${first}`,
    segments.join('\n#EXT-X-DISCONTINUITY\n'),
    '',
  ].join('\n')
}

web.get('/media/live/:file{.+\\.(?:flv|m3u8|ts)}', (context) => {
  const file = context.req.param('file')
  // The id is what stands before the first dot, so 12.flv, 12.m3u8 and segment 12.7.ts all belong
  // to stream 12.
  const [id = ''] = file.split('.')
  if (troubles().get(id) === 'down') return context.body(null, 404)
  if (file.endsWith('.ts')) return context.body(segment, 200, { 'content-type': 'video/mp2t' })
  if (file.endsWith('.m3u8'))
    return context.body(playlist(id), 200, { 'content-type': 'application/vnd.apple.mpegurl' })

  sendAtLivePace(id, (context.env as HttpBindings).outgoing)
  // The raw Node response has been taken over and is written to by the timer, so the server
  // adapter must be told not to send one of its own.
  return RESPONSE_ALREADY_SENT
})
