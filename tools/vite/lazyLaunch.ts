import type { Plugin, Rollup } from 'vite'

const SCRIPT = 'app-service.js'
/** Every page but the home page, which each launch needs at once. */
const LATER_PAGE = /^import (\w+) from '\.\/(pages\/(?!index\/index\.vue)[^']+)\.vue'/gm
/**
 * Each page is imported through a virtual entry. If the page itself began its chunk, its styles would come before its
 * components' and could not override them.
 */
const PAGE_ENTRY = '\0page:'

/** Runs each chunk when it is first required. */
const LOADER = `
  var loaded = { vue: { exports: Vue }, '@vue/shared': { exports: uni.VueShared } }
  function require(name) {
    if (!loaded[name]) chunks[name]((loaded[name] = { exports: {} }).exports, require, loaded[name])
    return loaded[name].exports
  }
  require('./${SCRIPT}')`

const asFunction = ({ fileName, code }: Rollup.OutputChunk) =>
  `'./${fileName}':function(exports,require,module){${code}}`

/**
 * A phone runs one script, and evaluating all pages and the IM library at launch is slow without a JIT. On Android and
 * iOS they stay in that script as functions that run at their first use; the runtime takes a promise for a page.
 * HarmonyOS, and a build with EAGER_LAUNCH (the benchmark's yardstick), evaluate everything at once.
 */
export function lazyLaunch(): Plugin {
  const isLazy = process.env.UNI_PLATFORM === 'app' && !process.env.EAGER_LAUNCH
  let banner: Rollup.OutputOptions['banner']

  return {
    name: 'lazy-launch',
    enforce: 'post',
    apply: () => process.env.UNI_PLATFORM !== 'h5',

    resolveId: (id) => (id.startsWith(PAGE_ENTRY) ? id : null),
    load: (id) => (id.startsWith(PAGE_ENTRY) ? `export { default } from '@/${id.slice(PAGE_ENTRY.length)}.vue'` : null),

    transform(code, id) {
      // Vite wraps every import() in a helper that needs a browser.
      if (id.includes('vite/preload-helper'))
        return { code: 'export const __vitePreload = (load) => load()', map: null }
      if (!isLazy || !id.endsWith('pages-json-js')) return null
      return { code: code.replace(LATER_PAGE, `const $1 = () => import('${PAGE_ENTRY}$2')`), map: null }
    },

    outputOptions(options) {
      if (options.entryFileNames !== SCRIPT) return null
      if (!isLazy) return { ...options, manualChunks: undefined, inlineDynamicImports: true }
      banner = options.banner
      return {
        ...options,
        banner: '',
        format: 'cjs',
        dynamicImportInCjs: false,
        chunkFileNames: '[hash].js',
        // Both keep the script short, since a phone reads all of it at each launch.
        hoistTransitiveImports: false,
        minifyInternalExports: true,
      }
    },

    generateBundle(_, bundle) {
      const script = bundle[SCRIPT]
      if (!isLazy || script?.type !== 'chunk') return
      const chunks = Object.values(bundle).filter((file) => file.type === 'chunk')
      script.code = `${banner};(function(chunks){${LOADER}})({${chunks.map(asFunction).join(',\n')}})`
      for (const { fileName } of chunks) if (fileName !== SCRIPT) delete bundle[fileName]
    },
  }
}
