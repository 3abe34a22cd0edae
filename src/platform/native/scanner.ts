/*
 * Scans a QR code with the camera alone, not from the album, and resolves with its content.
 */
import { callUni } from '../callUni'
import type { ScannerService } from '../device/scanner'

export const scanner: ScannerService = {
  async scanQrCode() {
    const { result } = await callUni<UniApp.ScanCodeSuccessRes>((callbacks) =>
      uni.scanCode({ onlyFromCamera: true, scanType: ['qrCode'], ...callbacks }),
    )
    return result
  },
}
