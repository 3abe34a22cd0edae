/*
 * Plays the camera scan with a sheet whose field is typed in or filled from a picture.
 */
import type { ScannerService } from '@/platform/device/scanner'
import { handOver } from './sheet'

async function readQrCode(file: File) {
  // The decoder is loaded only when a picture is chosen, while the picture is being decoded.
  const [{ default: jsQR }, picture] = await Promise.all([import('jsqr'), createImageBitmap(file)])
  const { width, height } = picture
  const context = new OffscreenCanvas(width, height).getContext('2d')
  if (!context) return undefined
  context.drawImage(picture, 0, 0)
  // A picture without a code gives undefined, which empties the sheet's field.
  return jsQR(context.getImageData(0, 0, width, height).data, width, height)?.data
}

export const scanner: ScannerService = {
  scanQrCode: () =>
    handOver(
      'scanner.scanQrCode',
      {},
      {
        title: '扫码',
        says: '相机要扫一个二维码。',
        field: { label: '输入二维码内容，或选择一张图片', readPicture: readQrCode },
      },
    ),
}
