import type { ComponentPublicInstance } from 'vue'
import { callUni } from './callUni'
import { DeviceError } from './device/DeviceError'

export type CanvasContext = UniApp.CanvasContext

interface ExportOptions extends Omit<UniApp.CanvasToTempFilePathOptions, 'canvasId'> {
  /** Called between the painting and the export. */
  onPainted?: () => void
}

const RENDER_TIMEOUT_MS = 10_000

/** The framework reports no failure of a drawing; it just never calls back. */
function render(context: CanvasContext) {
  return new Promise<void>((resolve, reject) => {
    const timer = setTimeout(() => reject(new DeviceError('canvas.draw:fail timeout')), RENDER_TIMEOUT_MS)
    context.draw(false, () => {
      clearTimeout(timer)
      resolve()
    })
  })
}

/** Paints a mounted canvas of `owner` afresh and resolves with the path of a temporary picture of it. */
export async function paintToFile(
  canvasId: string,
  owner: ComponentPublicInstance,
  paint: (context: CanvasContext) => void,
  { onPainted, ...options }: ExportOptions = {},
) {
  const context = uni.createCanvasContext(canvasId, owner)
  paint(context)
  await render(context)
  onPainted?.()
  const { tempFilePath } = await callUni<{ tempFilePath: string }>((callbacks) =>
    uni.canvasToTempFilePath({ canvasId, ...options, ...callbacks }, owner),
  )
  return tempFilePath
}

/** Measures texts as the canvas will draw them, in px. The canvas need not be mounted yet. */
export function textMeasurer(canvasId: string, owner: ComponentPublicInstance) {
  const context = uni.createCanvasContext(canvasId, owner)
  return (text: string, font: string) => {
    context.font = font
    return context.measureText(text).width ?? 0
  }
}
