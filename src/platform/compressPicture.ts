import { within } from '@/utils/async'
import { callUni } from './callUni'

export interface PictureFile {
  path: string
  /** In bytes. */
  size: number
}

const LONGEST_COMPRESSION_MS = 10_000

/** Writes a smaller JPEG, no wider than `maxWidth`. */
export async function compressPicture(src: string, quality: number, maxWidth: number): Promise<PictureFile> {
  const { width, height } = await callUni<UniApp.GetImageInfoSuccessData>((callbacks) =>
    uni.getImageInfo({ src, ...callbacks }),
  )
  const scale = Math.min(1, maxWidth / width)
  // HarmonyOS makes a square of a picture unless it gets both sides, and may never answer when it fails.
  const size = { compressedWidth: Math.round(width * scale), compressedHeight: Math.round(height * scale) }
  const { tempFilePath: filePath } = await within(
    LONGEST_COMPRESSION_MS,
    callUni<UniApp.CompressImageSuccessResult>((callbacks) =>
      uni.compressImage({ src, quality, ...size, ...callbacks }),
    ),
  )
  const file = await callUni<UniApp.GetFileInfoSuccess>((callbacks) => uni.getFileInfo({ filePath, ...callbacks }))
  return { path: filePath, size: file.size }
}
