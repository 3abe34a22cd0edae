import type { ComponentPublicInstance } from 'vue'
import { paintToFile, type CanvasContext } from '@/platform/canvas'
import { getImageInfo } from '@/platform/images'
import { createLogger } from '@/utils/logger'
import { coverFit } from './layout'

export const CROP_CANVAS = 'myCanvas'

const log = createLogger('cropImg')

const logAs = (step: string) => (error: unknown) => {
  log.error(`${step} fail`, error)
  throw error
}

/** Cuts the middle out of a picture and resolves with a temporary file. `owner` holds a `CROP_CANVAS` of that size. */
export async function cropImg(src: string, width: number, height: number, owner: ComponentPublicInstance) {
  const picture = await getImageInfo(src).catch(logAs('getImageInfo'))
  const frame = coverFit(picture, { width, height })

  function paint(context: CanvasContext) {
    context.setFillStyle('#ffffff')
    context.fillRect(0, 0, width, height)
    context.drawImage(picture.path, frame.left, frame.top, frame.width, frame.height)
  }

  return paintToFile(CROP_CANVAS, owner, paint).catch(logAs('canvasToTempFilePath'))
}
