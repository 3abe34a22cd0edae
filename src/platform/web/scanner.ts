/*
 * Rejects a scan with an `unavailable` `DeviceError` that points to the app.
 */
import type { ScannerService } from '../device/scanner'
import { unavailable } from './unavailable'

export const scanner: ScannerService = { scanQrCode: unavailable('扫码') }
