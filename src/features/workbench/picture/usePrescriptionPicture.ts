import { getCurrentInstance, nextTick, reactive, ref, type ComponentPublicInstance } from 'vue'
import { settings } from '@/common/settings'
import type { Size } from '@/features/sharing/share/poster/description'
import { uploadPicture } from '@/features/sharing/uploads/uploadPicture'
import { paintToFile, textMeasurer, type CanvasContext } from '@/platform/canvas'
import { alert, toast, toastError } from '@/platform/feedback'
import { getImageInfo } from '@/platform/images'
import { withLoading } from '@/platform/withLoading'
import {
  layOutPrescription,
  missingText,
  SCALE,
  WIDTH,
  type Font,
  type Mark,
  type PictureName,
  type Prescription,
} from './layout'

export const CANVAS_ID = 'myCanvas'

/** At a fractional pixel ratio the canvas's last pixels are half clear, so it is this much larger than the picture. */
const BLEED_PX = 4

interface Stamps {
  signature?: string
  seal?: string
}

/** A signature or seal that cannot be drawn. Unlike the framework's errors, its message can be shown to the doctor. */
class StampError extends Error {}

const fontOf = ({ size, bold }: Font) => `${bold ? 'bold' : 'normal'} ${size * SCALE}px Arial`

async function loadStamp(address: string | undefined, name: string) {
  try {
    return (await getImageInfo(address ?? '')).path
  } catch {
    toastError(`绘制${name}失败`)
    throw new StampError(`${name}图片无法加载`)
  }
}

/** The canvas would wait for ever for a picture that does not load, so each is loaded beforehand. */
async function loadPictures({ signature, seal }: Stamps): Promise<Record<PictureName, string>> {
  const background = async (name: string) => (await getImageInfo(`/static/images/recipe/${name}.jpg`)).path
  const [header, body, footer] = await Promise.all([background('bg1'), background('bg2'), background('bg3')])
  return {
    header,
    body,
    footer,
    signature: await loadStamp(signature, '医生签名'),
    seal: await loadStamp(seal, '医院盖章'),
  }
}

function paintMark(context: CanvasContext, mark: Mark, pictures: Record<PictureName, string>) {
  if (mark.kind !== 'picture') context.setFillStyle(mark.color)
  if (mark.kind === 'text') {
    context.font = fontOf(mark)
    return context.fillText(mark.text, mark.x * SCALE, mark.y * SCALE)
  }
  const box = mark.box.map((units) => units * SCALE) as typeof mark.box
  if (mark.kind === 'rule') context.fillRect(...box)
  else context.drawImage(pictures[mark.name], ...box)
}

/** Draws a prescription and uploads it. The calling component shows a `HiddenCanvas` while there is a `canvasSize`. */
export function usePrescriptionPicture() {
  const owner = getCurrentInstance()?.proxy as ComponentPublicInstance
  const canvasSize = ref<Size>()

  async function drawToFile(prescription: Prescription, stamps: Stamps, onPainted: () => void) {
    const widthOf = textMeasurer(CANVAS_ID, owner)
    const layout = layOutPrescription(prescription, (text, font) => widthOf(text, fontOf(font)) / SCALE)
    const pictures = await loadPictures(stamps)

    // Resizing wipes a canvas, so it is mounted only now that its height is known.
    const [width, height] = [WIDTH * SCALE, layout.height * SCALE]
    canvasSize.value = { width: width + BLEED_PX, height: height + BLEED_PX }
    await nextTick()

    function paint(context: CanvasContext) {
      context.setFillStyle('#ffffff')
      context.fillRect(0, 0, width + BLEED_PX, height + BLEED_PX)
      for (const mark of layout.marks) paintMark(context, mark, pictures)
    }
    const area = { x: 0, y: 0, width, height, destWidth: width, destHeight: height }
    return paintToFile(CANVAS_ID, owner, paint, { ...area, fileType: 'png', quality: 1, onPainted })
  }

  /** Resolves with the id of the uploaded picture; or says what went wrong and resolves with undefined. */
  async function upload(prescription: Prescription, stamps: Stamps) {
    const missing = missingText(prescription)
    if (missing) return void toastError(missing)

    let failureToast = ''
    async function drawAndUpload() {
      const file = await drawToFile(prescription, stamps, () => (failureToast = '保存canvas图片失败'))
      failureToast = '上传图片失败'
      return (await uploadPicture(file, settings.prescriptionsFolder)).id
    }
    try {
      return await withLoading(drawAndUpload, '开方中')
    } catch (error) {
      if (failureToast) toast(failureToast)
      else
        void alert({ content: `处方绘制失败:${error instanceof StampError ? error.message : '图片生成出错，请重试'}` })
      return undefined
    } finally {
      canvasSize.value = undefined
    }
  }

  return reactive({ canvasSize, upload })
}
