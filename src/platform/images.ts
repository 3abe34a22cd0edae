import { withWebBase } from './bundledFiles'
import { callUni } from './callUni'
import type { DeviceError } from './device/DeviceError'

export type ImageSource = 'album' | 'camera'

export interface PickOptions {
  sources?: ImageSource[]
  /** Offer the full-size picture beside the compressed one. */
  original?: boolean
}

export interface PickedImage {
  path: string
  /** In bytes. */
  size: number
}

export interface ImageInfo {
  /** A local copy, which a canvas can draw. */
  path: string
  width: number
  height: number
}

// Some Android phones report leaving the camera in these words.
const backedOut = (error: DeviceError) => error.cancelled || error.message.includes('resultCode is wrong')

/** Lets the user pick up to `count` pictures. Resolves with none when they back out, and rejects on any other failure. */
export async function pickImages(count: number, { sources = ['album', 'camera'], original = false }: PickOptions = {}) {
  const sizeType = original ? ['original', 'compressed'] : ['compressed']
  const picked = await callUni<UniApp.ChooseImageSuccessCallbackResult>((callbacks) =>
    uni.chooseImage({ count, sizeType, sourceType: sources, ...callbacks }),
  ).catch((error: DeviceError) => (backedOut(error) ? undefined : Promise.reject(error)))

  const files = [picked?.tempFiles].flat()
  const paths = [picked?.tempFilePaths ?? []].flat().slice(0, count)
  return paths.map((path, index): PickedImage => ({ path, size: files[index]?.size ?? 0 }))
}

/** One picture, or undefined when the user backs out. */
export const pickImage = async (options?: PickOptions) => (await pickImages(1, options))[0]

/** Loads a local or remote picture. */
export const getImageInfo = (src: string) =>
  callUni<ImageInfo>((callbacks) => uni.getImageInfo({ src: withWebBase(src), ...callbacks }))
