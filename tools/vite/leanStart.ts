import { basename } from 'node:path'
import type { Plugin } from 'vite'

const HOME_PAGE = 'pages/index/index.vue'
const INLINE_FONT = /data:font\/ttf;[^,]*base64,([\w+/=]+)/g

/** The app is in Simplified Chinese, so the framework's own texts are needed in no other language. */
const OTHER_LANGUAGES = Object.fromEntries(
  ['EN', 'ES', 'FR', 'ZH_HANT'].map((language) => [`__UNI_FEATURE_I18N_${language}__`, false]),
)

/**
 * Keeps the web app's first load small. The home page is bundled with the entry, since forty small files compress far
 * worse than one. The entry's preload list names only style sheets, under short names.
 */
export const leanStart = (): Plugin => ({
  name: 'lean-start',
  enforce: 'post',
  apply: (_, { command }) => command === 'build' && process.env.UNI_PLATFORM === 'h5',
  config: () => ({ define: OTHER_LANGUAGES, build: { modulePreload: { resolveDependencies: () => [] } } }),
  outputOptions: (options) => ({
    ...options,
    chunkFileNames: 'assets/[hash].js',
    assetFileNames: 'assets/[hash][extname]',
  }),
  onLog: (_, { message }) => !message.includes(`${HOME_PAGE} is dynamically imported`),
  transform(code, id) {
    if (id.endsWith('/src/main.ts')) return { code: `${code}\nimport './${HOME_PAGE}'`, map: null }
    return id.endsWith(`/src/${HOME_PAGE}`) ? { moduleSideEffects: 'no-treeshake' } : null
  },
  // The framework's style sheet holds the video player's icon font; as a file, it loads only when a player shows.
  generateBundle(_, bundle) {
    for (const file of Object.values(bundle)) {
      if (file.type !== 'asset' || !file.fileName.startsWith('assets/uni.')) continue
      file.source = String(file.source).replace(INLINE_FONT, (_, base64: string) => {
        const font = this.emitFile({ type: 'asset', name: 'font.ttf', source: Buffer.from(base64, 'base64') })
        return basename(this.getFileName(font))
      })
    }
  },
})
