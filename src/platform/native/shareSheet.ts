/*
 * Hands a text or a picture to the system's own share sheet.
 */
import { callUni } from '../callUni'
import type { ShareSheetService } from '../device/shareSheet'

async function share(content: UniApp.ShareWithSystemOptions) {
  await callUni((callbacks) => uni.shareWithSystem({ ...content, ...callbacks }))
}

export const shareSheet: ShareSheetService = {
  isAvailable: () => typeof uni.shareWithSystem === 'function',
  // An empty or absent link leaves `href` out, since spreading a falsy value adds nothing.
  shareText: ({ text, link }) => share({ type: 'text', summary: text, ...(link && { href: link }) }),
  shareImage: (imageUrl) => share({ type: 'image', imageUrl }),
}
