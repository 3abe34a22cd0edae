import { onUnmounted, type ComponentPublicInstance } from 'vue'
import { sleep } from '@/utils/async'
import { callUni } from './callUni'
import { DeviceError } from './device/DeviceError'

export type CanvasContext = UniApp.CanvasContext

interface ExportOptions extends Omit<UniApp.CanvasToTempFilePathOptions, 'canvasId'> {
  /** Called between the painting and the export. */
  onPainted?: () => void
}

const LONGEST_STEP_MS = 10_000
const REMOVED = new DeviceError('canvas:fail removed')

/**
 * The framework reports no failure of a drawing, and seeks the canvas to export on the page on top, which may be another
 * one by now. It just never calls back, so a step ends with the canvas's owner, or after ten seconds.
 */
function inTime<T>(owner: ComponentPublicInstance, step: Promise<T>) {
  const timeout = sleep(LONGEST_STEP_MS).then(() => Promise.reject(new DeviceError('canvas:fail timeout')))
  const removal = new Promise<never>((_, reject) => {
    if (owner.$.isUnmounted) reject(REMOVED)
    else onUnmounted(() => reject(REMOVED), owner.$)
  })
  return Promise.race([step, timeout, removal])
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
  await inTime(owner, new Promise<void>((resolve) => context.draw(false, () => resolve())))
  onPainted?.()
  const { tempFilePath } = await inTime(
    owner,
    callUni<{ tempFilePath: string }>((callbacks) =>
      uni.canvasToTempFilePath({ canvasId, ...options, ...callbacks }, owner),
    ),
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
