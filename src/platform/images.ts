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

/** Lets the user pick one picture. Resolves with undefined when they back out, and rejects on any other failure. */
export async function pickImage({ sources = ['album', 'camera'], original = false }: PickOptions = {}) {
  const sizeType = original ? ['original', 'compressed'] : ['compressed']
  const picked = await callUni<UniApp.ChooseImageSuccessCallbackResult>((callbacks) =>
    uni.chooseImage({ count: 1, sizeType, sourceType: sources, ...callbacks }),
  ).catch((error: DeviceError) => (backedOut(error) ? undefined : Promise.reject(error)))

  const path = picked?.tempFilePaths[0]
  const [file] = [picked?.tempFiles].flat()
  return path ? ({ path, size: file?.size ?? 0 } satisfies PickedImage) : undefined
}

/** Loads a local or remote picture. */
export const getImageInfo = (src: string) => callUni<ImageInfo>((callbacks) => uni.getImageInfo({ src, ...callbacks }))
