import type { Plugin } from 'vite'

/** The IM library logs every packet that it has decrypted, and has no switch for that. Chats stay out of the log. */
export const quietImLibrary = (): Plugin => ({
  name: 'quiet-im-library',
  enforce: 'pre',
  transform(code, id) {
    if (!id.includes('/node_modules/wukongimjssdk/')) return undefined
    return { code: code.replace(/\bconsole\.\w+\(/g, 'void ('), map: null }
  },
})
