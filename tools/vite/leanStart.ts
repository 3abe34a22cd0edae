import type { Plugin } from 'vite'

const HOME_PAGE = 'pages/index/index.vue'

/**
 * Keeps the web app's first load small. The home page travels with the start as one file, since forty small ones
 * compress far worse; and the start's list of every page's files holds only styles, under short names.
 */
export const leanStart = (): Plugin => ({
  name: 'lean-start',
  enforce: 'post',
  apply: (_, { command }) => command === 'build' && process.env.UNI_PLATFORM === 'h5',
  config: () => ({ build: { modulePreload: { resolveDependencies: () => [] } } }),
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
})
