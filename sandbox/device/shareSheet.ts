import type { ShareSheetService } from '@/platform/device/shareSheet'
import { handOver } from './sheet'

/** Session storage "sandbox-no-share-sheet" poses as a phone without one. */
export const shareSheet: ShareSheetService = {
  isAvailable: () => !sessionStorage.getItem('sandbox-no-share-sheet'),

  async shareText(content) {
    await handOver('shareSheet.shareText', '系统分享', content)
  },

  async shareImage(filePath) {
    await handOver('shareSheet.shareImage', '系统分享', { filePath }, { picture: filePath })
  },
}
