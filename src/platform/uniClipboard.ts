/*
 * Turns the framework's callback-style clipboard calls into promises through `callUni`.
 * `showToast: false` keeps the framework's own notice away after a copy.
 */
import { callUni } from './callUni'
import type { ClipboardService } from './device/clipboard'

/** The framework's clipboard serves phones and browsers alike. */
export const clipboard: ClipboardService = {
  async read() {
    const { data } = await callUni<{ data: string }>((callbacks) => uni.getClipboardData(callbacks))
    return data
  },

  async write(data) {
    await callUni((callbacks) => uni.setClipboardData({ data, showToast: false, ...callbacks }))
  },
}
