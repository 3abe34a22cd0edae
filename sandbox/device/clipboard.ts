import type { ClipboardService } from '@/platform/device/clipboard'
import { ignore } from '@/utils/async'
import { record } from './sheet'

const KEY = 'sandbox-clipboard'

export const setClipboardText = (text: string) => sessionStorage.setItem(KEY, text)

/** The phone's clipboard. A browser would ask before every read, so the text is also kept here. */
export const clipboard: ClipboardService = {
  read: async () => sessionStorage.getItem(KEY) ?? '',

  async write(text) {
    setClipboardText(text)
    navigator.clipboard?.writeText(text).catch(ignore)
    await record('clipboard.write', { text })
  },
}
