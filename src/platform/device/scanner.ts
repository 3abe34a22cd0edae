export interface ScannerService {
  /** Opens the camera, without the album, and resolves with the text of a QR code. */
  scanQrCode(): Promise<string>
}
