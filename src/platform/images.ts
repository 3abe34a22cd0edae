import { withWebBase } from './bundledFiles'
import { callUni } from './callUni'
import { compressPicture, type PictureFile } from './compressPicture'
import type { DeviceError } from './device/DeviceError'
import { toast } from './feedback'
import { isHarmonyOS } from './system'

export type ImageSource = 'album' | 'camera'

export interface PickOptions {
  sources?: ImageSource[]
  /** Offer the full-size picture beside the compressed one. */
  original?: boolean
}

export interface ImageInfo {
  /** A local copy, which a canvas can draw. */
  path: string
  width: number
  height: number
}

const LARGE_BYTES = 500_000

// Some Android phones report leaving the camera in these words.
const backedOut = (error: DeviceError) => error.cancelled || error.message.includes('resultCode is wrong')

/** HarmonyOS hands pictures over in full size, whatever is asked for. */
async function shrinkOnHarmony(picked: PictureFile, original: boolean) {
  if (!isHarmonyOS() || picked.size <= LARGE_BYTES) return picked
  const [quality, maxWidth] = original ? [75, 1920] : [60, 1080]
  return compressPicture(picked.path, quality, maxWidth).catch(() => picked)
}

/** Lets the user pick up to `count` pictures. Resolves with none when they back out, and rejects on any other failure. */
export async function pickImages(count: number, { sources = ['album', 'camera'], original = false }: PickOptions = {}) {
  const sizeType = original ? ['original', 'compressed'] : ['compressed']
  const picked = await callUni<UniApp.ChooseImageSuccessCallbackResult>((callbacks) =>
    uni.chooseImage({ count, sizeType, sourceType: sources, ...callbacks }),
  ).catch((error: DeviceError) => {
    if (backedOut(error)) return undefined
    if (!isHarmonyOS()) throw error
    // There picking needs no permission, and fails for formats such as HEIC.
    toast('请选择 JPG 或 PNG 图片')
    return undefined
  })

  const files = [picked?.tempFiles].flat()
  const paths = [picked?.tempFilePaths ?? []].flat().slice(0, count)
  const pictures: PictureFile[] = []
  // One after the other, because a phone's memory may not hold many large pictures.
  for (const [index, path] of paths.entries()) {
    pictures.push(await shrinkOnHarmony({ path, size: files[index]?.size ?? 0 }, original))
  }
  return pictures
}

/** One picture, or undefined when the user backs out. */
export const pickImage = async (options?: PickOptions) => (await pickImages(1, options))[0]

/** Loads a local or remote picture. */
export const getImageInfo = (src: string) =>
  callUni<ImageInfo>((callbacks) => uni.getImageInfo({ src: withWebBase(src), ...callbacks }))
