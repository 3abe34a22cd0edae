/*
 * Serves each drawing as an SVG made on request. The address carries the kind and the label, and
 * the hue follows from the label, so nothing is stored between requests.
 */
import { html, raw } from 'hono/html'
import { web } from '../core/web'
import { drawings, type PictureKind } from './drawings'

/** The address of a generated picture; the same label always gives the same one. */
export const picture = (kind: PictureKind, label: string) => `/media/${kind}/${encodeURIComponent(label)}.svg`

/**
 * Stays within 0 to 359: "A" gives (7 × 31 + 65) % 360 = 282.
 */
const hueOf = (label: string) => [...label].reduce((sum, char) => (sum * 31 + (char.codePointAt(0) ?? 0)) % 360, 7)

web.get('/media/:kind/:file{.+\\.svg}', async (context, next) => {
  const { kind, file } = context.req.param()
  // Inherited names such as `toString` are not drawings.
  if (!Object.hasOwn(drawings, kind)) return next()

  const label = file.replace(/\.svg$/, '')
  const { width, height, draw } = drawings[kind as PictureKind]
  const size = `width="${width}" height="${height}" viewBox="0 0 ${width} ${height}"`
  const svg = await html`<svg xmlns="http://www.w3.org/2000/svg" ${raw(size)} font-family="sans-serif">
    ${draw(label, hueOf(label))}
  </svg>`
  return context.body(svg.toString(), 200, { 'content-type': 'image/svg+xml', 'cache-control': 'max-age=3600' })
})
