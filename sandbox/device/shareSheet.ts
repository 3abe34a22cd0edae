/*
 * Plays the system's share sheet for a text or an image; both calls reject when the user picks
 * failure or cancel.
 */
import type { ShareSheetService } from '@/platform/device/shareSheet'
import { handOver } from './sheet'

/** Session storage "sandbox-no-share-sheet" poses as a phone without one. */
export const shareSheet: ShareSheetService = {
  // Whatever non-empty value is stored counts, even `false`.
  isAvailable: () => !sessionStorage.getItem('sandbox-no-share-sheet'),

  async shareText(content) {
    await handOver('shareSheet.shareText', content, {
      title: '系统分享',
      says: `把这段文字发给其他应用：\n${content.text}`,
    })
  },

  async shareImage(filePath) {
    await handOver(
      'shareSheet.shareImage',
      { filePath },
      { title: '系统分享', says: '把这张图片发给其他应用。', picture: filePath },
    )
  },
}
