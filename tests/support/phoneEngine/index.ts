import { mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs'
import { dirname, resolve } from 'node:path'
import type { Rollup } from 'vite'
import { buildRelease, unlessFresh } from '../../../tools/lib/bundles'
import { createLauncher } from './launcher'
import type { PhoneOs } from './nativeSide'

const FRAMEWORK = 'dist/phone/framework.js'
const ENTRY = 'tests/support/phoneEngine/framework.mjs'

async function buildFramework() {
  const { build } = await import('vite')
  const [result] = (await build({
    configFile: false,
    logLevel: 'error',
    define: {
      'process.env.NODE_ENV': '"production"',
      __VUE_OPTIONS_API__: true,
      __VUE_PROD_DEVTOOLS__: false,
      __VUE_PROD_HYDRATION_MISMATCH_DETAILS__: false,
    },
    resolve: { alias: { vue: '@dcloudio/uni-app-vue/dist/vue.runtime.esm.prod.js' } },
    build: {
      write: false,
      minify: false,
      lib: { entry: resolve(ENTRY), formats: ['iife'], name: 'framework' },
    },
  })) as Rollup.RollupOutput[]
  // The framework has these two to itself; the app's script sees neither.
  const code = `((global, exports) => {${result?.output[0].code}})(globalThis, {})`
  // Another worker may be reading the file.
  const draft = `${FRAMEWORK}.${process.pid}`
  mkdirSync(dirname(FRAMEWORK), { recursive: true })
  writeFileSync(draft, code)
  renameSync(draft, FRAMEWORK)
}

/** The framework's phone runtime in one script. */
export async function bundleFramework() {
  await unlessFresh(FRAMEWORK, [ENTRY], buildFramework)
  return readFileSync(FRAMEWORK, 'utf8')
}

async function install(target: string) {
  const [frameworkCode] = await Promise.all([bundleFramework(), buildRelease([target])])
  const release = `dist/build/${target}`
  return { release, launch: createLauncher({ frameworkCode, release }) }
}

const installed = new Map<string, ReturnType<typeof install>>()

/**
 * Runs a release as a phone does: on the framework's own phone runtime, in an engine that has nothing but the language.
 * No `window`, `URL`, `TextEncoder`, `crypto` or `Buffer`.
 * HarmonyOS keeps its own runtime's network and storage in native code, so its release runs on this one, without `plus`.
 */
export function createPhoneEngine(osName: PhoneOs) {
  const target = osName === 'harmonyos' ? 'app-harmony' : 'app'
  const engine = installed.get(target) ?? install(target)
  installed.set(target, engine)
  return engine
}
