import { serveStatic } from '@hono/node-server/serve-static'
import { web } from '../core/web'

export const LESSON_SECONDS = 75

/** The address of a seekable video. Each `owner` gets an address of its own for the same file. */
export const videoUrl = (clip: 'lesson' | 'portrait' | 'landscape', owner: number) =>
  `/media/videos/${owner}/${clip}.mp4`

web.get(
  '/media/videos/:owner/:file{\\w+\\.mp4}',
  serveStatic({ root: 'sandbox/media/videos', rewriteRequestPath: (path) => path.slice(path.lastIndexOf('/')) }),
)
