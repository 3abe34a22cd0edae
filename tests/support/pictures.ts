import jsQR from 'jsqr'
import { PNG } from 'pngjs'
import type { App } from './App'

/** A real picture, padded to `bytes` when a test is about its size. */
function samplePicture(bytes = 0) {
  const picture = new PNG({ width: 64, height: 64 })
  picture.data.fill(Buffer.from([197, 156, 99, 255]))
  const file = PNG.sync.write(picture)
  return Buffer.concat([file], Math.max(bytes, file.length))
}

/** Taps a button that opens the picture picker, and picks a picture. */
export const pickPicture = (app: App, button: string, bytes?: number) =>
  pickPictureAfter(app, () => app.tap(button), bytes)

export async function pickPictureAfter(app: App, openPicker: () => Promise<void>, bytes?: number) {
  const [picker] = await Promise.all([app.page.waitForEvent('filechooser'), openPicker()])
  await picker.setFiles({ name: 'photo.png', mimeType: 'image/png', buffer: samplePicture(bytes) })
}

/** The size of a PNG (a file, or the data address that a canvas exports) and the text of the QR code in it. */
export function decodeQr(picture: unknown) {
  const file = Buffer.isBuffer(picture) ? picture : Buffer.from(String(picture).split(',')[1] ?? '', 'base64')
  const { width, height, data } = PNG.sync.read(file)
  return { width, height, text: jsQR(new Uint8ClampedArray(data), width, height)?.data }
}
