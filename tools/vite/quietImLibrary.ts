import type { Plugin } from 'vite'

const WHOLE_CRYPTO = /import CryptoJS from ['"]crypto-js['"]/
const ONLY_AES = "import 'crypto-js/aes'; import CryptoJS from 'crypto-js/core'"

/**
 * The IM library logs every packet that it has decrypted, and has no switch for that. Chats stay out of the log.
 * It also imports all of crypto-js, of which it uses only AES.
 */
export const quietImLibrary = (): Plugin => ({
  name: 'quiet-im-library',
  enforce: 'pre',
  transform(code, id) {
    if (!id.includes('/node_modules/wukongimjssdk/')) return undefined
    return { code: code.replace(/\bconsole\.\w+\(/g, 'void (').replace(WHOLE_CRYPTO, ONLY_AES), map: null }
  },
})
