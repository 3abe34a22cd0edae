import { encode } from 'uqr'
import type { ComponentPublicInstance } from 'vue'
import { paintToFile, type CanvasContext } from '@/platform/canvas'
import { getImageInfo } from '@/platform/images'
import { isHarmonyOS } from '@/platform/system'
import type { Frame, Poster, PosterElement, QrElement, TextElement } from './description'
import { coverFit, wrapText } from './layout'

/** A canvas that has just been mounted takes no drawing yet on a phone. */
export const CANVAS_WAIT_MS = 150

function traceFrame(context: CanvasContext, { left, top, width, height }: Frame, radius = 0) {
  const right = left + width
  const bottom = top + height
  context.beginPath()
  context.moveTo(left + radius, top)
  context.arcTo(right, top, right, bottom, radius)
  context.arcTo(right, bottom, left, bottom, radius)
  context.arcTo(left, bottom, left, top, radius)
  context.arcTo(left, top, right, top, radius)
  context.closePath()
}

function drawText(context: CanvasContext, element: TextElement) {
  const { left, top, color, size, lineHeight } = element
  context.font = `bold ${size}px sans-serif`
  context.setFillStyle(color)
  context.setTextBaseline('middle')
  wrapText(element).forEach((line, at) => context.fillText(line, left, top + (at + 0.5) * lineHeight))
}

function drawQrCode(context: CanvasContext, { text, level = 'M', left, top, width }: QrElement) {
  const { size, data } = encode(text, { ecc: level, border: 0 })
  const edge = (index: number) => Math.round((index * width) / size)
  // Whole pixels and one path, or pale seams would show between the modules.
  context.beginPath()
  data.forEach((row, y) =>
    row.forEach((dark, x) => {
      if (dark) context.rect(left + edge(x), top + edge(y), edge(x + 1) - edge(x), edge(y + 1) - edge(y))
    }),
  )
  context.setFillStyle('#000')
  context.fill()
}

function draw(context: CanvasContext, element: PosterElement) {
  if (element.kind === 'text') return drawText(context, element)
  if (element.kind === 'qr') return drawQrCode(context, element)

  context.save()
  traceFrame(context, element, element.radius)
  if (element.kind === 'box') {
    context.setFillStyle(element.fill)
    context.fill()
  } else {
    context.clip()
    const { left, top, width, height } = coverFit(element.size ?? element, element)
    context.drawImage(element.src, element.left + left, element.top + top, width, height)
  }
  context.restore()
}

/** A phone's canvas draws only local files, and silently skips a picture that it cannot read. */
async function withLocalPicture(element: PosterElement) {
  if (element.kind !== 'picture') return element
  const size = await getImageInfo(element.src)
  return { ...element, src: size.path, size }
}

interface Target {
  /** A mounted canvas of the poster's size. */
  canvasId: string
  owner: ComponentPublicInstance
  /** Pixels of the file to a pixel of the poster; by default, the screen's ratio. */
  scale?: number
}

/** Draws a poster and resolves with the path of its picture. Rejects when any part of it cannot be drawn. */
export async function composePoster({ width, height, elements }: Poster, { canvasId, owner, scale }: Target) {
  const ground: PosterElement = { kind: 'box', left: 0, top: 0, width, height, fill: '#ffffff' }
  const ready = [ground, ...(await Promise.all(elements.map(withLocalPicture)))]
  const size = scale && { x: 0, y: 0, width, height, destWidth: width * scale, destHeight: height * scale }
  const paint = (context: CanvasContext) => ready.forEach((element) => draw(context, element))
  // HarmonyOS may leave a PNG as large as it is when it is to shrink it for WeChat.
  return paintToFile(canvasId, owner, paint, { fileType: isHarmonyOS() ? 'jpg' : 'png', quality: 1, ...size })
}
