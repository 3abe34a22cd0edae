import type { ScreenMetrics } from '@/platform/system'

const SHEET_SHARES = { more: 0.5, users: 0.68 }
const NAV_BAR_PX = 45
const LEAST_PX = 80

export type OpenSheet = keyof typeof SHEET_SHARES

/** In px. iOS does not shrink a stretching stage for an open sheet, so there the stage is told its height. */
export function fixedStageHeight(sheet: OpenSheet, { width, height, statusBar, bottomInset }: ScreenMetrics) {
  const rpx = (length: number) => (length * width) / 750
  const toolbar = rpx(100) + Math.max(rpx(16), bottomInset)
  const taken = statusBar + NAV_BAR_PX + rpx(280) + toolbar + Math.round(height * SHEET_SHARES[sheet])
  return Math.max(LEAST_PX, Math.floor(height - taken))
}
