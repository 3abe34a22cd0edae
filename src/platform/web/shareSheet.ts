/*
 * Shares text and pictures through the browser's Web Share API. Its rejections, a failed fetch of
 * the picture included, reach the caller as `DeviceError`.
 */
import { DeviceError } from '../device/DeviceError'
import type { ShareSheetService } from '../device/shareSheet'

const rethrow = (error: unknown) => Promise.reject(DeviceError.from(error))

async function shareFile(filePath: string) {
  // The browser shares `File` objects, not paths, so the picture is read into memory first.
  const picture = await (await fetch(filePath)).blob()
  await navigator.share({ files: [new File([picture], 'poster.png', { type: picture.type })] })
}

export const shareSheet: ShareSheetService = {
  isAvailable: () => typeof globalThis.navigator?.share === 'function',
  shareText: ({ text, link }) => navigator.share({ text, url: link }).catch(rethrow),
  shareImage: (filePath) => shareFile(filePath).catch(rethrow),
}
