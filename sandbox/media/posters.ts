/*
 * Serves the two images of a share poster: a QR code drawn from the text in its query, and a fixed
 * background. They are separate addresses, and the background only leaves a white square where a
 * code can go.
 */
import { renderSVG } from 'uqr'
import { withQuery } from '@/utils/url'
import { web } from '../core/web'

const SVG = { 'content-type': 'image/svg+xml' }

/** The address of a real QR code of the text. */
export const codePicture = (text: string) => withQuery('/media/code.svg', { text })

web.get('/media/code.svg', (context) => {
  const code = renderSVG(context.req.query('text') ?? '', { border: 2 })
  // Only the first `<svg ` is replaced, which is the root element. Crisp edges keep thin seams
  // from showing between the modules.
  return context.body(code.replace('<svg ', '<svg width="430" height="430" shape-rendering="crispEdges" '), 200, SVG)
})

/** The CMS file behind the share poster. It leaves room for a code of 180 px at (285, 657). */
export const POSTER_BACKGROUND = 'share-poster.svg'

/**
 * The white square is centred on x = 375, as is a code of 180 at 285.
 */
const background = `
  <svg xmlns="http://www.w3.org/2000/svg" width="750" height="1334" font-family="sans-serif" text-anchor="middle">
    <rect width="750" height="1334" fill="#EDE4D5" />
    <circle cx="700" cy="60" r="260" fill="#C59C63" opacity=".18" />
    <path d="M0 1130q200-110 400-30t350-40v274H0z" fill="#C59C63" />
    <text x="375" y="310" font-size="88" font-weight="700" fill="#6B4A1B">栖禾健康</text>
    <text x="375" y="400" font-size="38" fill="#6B4A1B">购药 · 问诊 · 健康课堂</text>
    <rect x="175" y="560" width="400" height="400" rx="32" fill="#fff" />
    <text x="375" y="905" font-size="30" fill="#5C5347">微信扫一扫，查看详情</text>
    <text x="375" y="1250" font-size="36" fill="#fff">您身边的放心药房</text>
  </svg>`

// The template begins with a line break, which `trim` removes.
web.get(`/assets/${POSTER_BACKGROUND}`, (context) => context.body(background.trim(), 200, SVG))
