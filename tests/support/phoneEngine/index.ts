import { readFileSync } from 'node:fs'
import { resolve } from 'node:path'
import { format } from 'node:util'
import { createContext, Script } from 'node:vm'
import type { Rollup } from 'vite'
import { createTimers } from '@/utils/timers'
import { buildRelease } from '../../../tools/lib/bundles'
import { EXPECTED_ERROR } from '../watch'
import { createNativeSide } from './nativeSide'

async function bundleFramework() {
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
      lib: { entry: resolve('tests/support/phoneEngine/framework.mjs'), formats: ['iife'], name: 'framework' },
    },
  })) as Rollup.RollupOutput[]
  // The framework has these two to itself; the app's script sees neither.
  return `((global, exports) => {${result?.output[0].code}})(globalThis, {})`
}

/** Timers as a phone gives them, by number, which can all be ended. */
function createClock() {
  const timers = createTimers()
  const cancels: (() => void)[] = []
  const clear = (id: number) => cancels[id - 1]?.()
  const globals = {
    setTimeout: (task: () => void, ms = 0) => cancels.push(timers.after(ms, task)),
    setInterval: (task: () => void, ms = 0) => cancels.push(timers.every(ms, task)),
    clearTimeout: clear,
    clearInterval: clear,
  }
  return { globals, stop: timers.clear }
}

/**
 * Runs the Android and iOS release as a phone does: on the framework's own phone runtime, in an engine that has
 * nothing but the language. No `window`, `URL`, `TextEncoder`, `crypto` or `Buffer`.
 * HarmonyOS keeps its own runtime's network and storage in native code, so its release runs on this one, without `plus`.
 */
export async function createPhoneEngine(origin: string, faults: string[], release: 'app' | 'app-harmony' = 'app') {
  const isHarmony = release === 'app-harmony'
  const [frameworkCode] = await Promise.all([bundleFramework(), buildRelease([release])])
  const read = (name: string) => readFileSync(`dist/build/${release}/${name}`, 'utf8')
  const config = new Script(read('app-config-service.js'))
  const framework = new Script(frameworkCode, { filename: 'framework.js' })
  const app = new Script(isHarmony ? `((plus) => {${read('app-service.js')}\n})()` : read('app-service.js'), {
    filename: 'app-service.js',
  })

  return function launch(address: string, storage: object) {
    const clock = createClock()
    const reportReady = (id: string) => phone.UniServiceJSBridge.subscribeHandler('onWebviewReady', {}, id)
    const { globals, network, drawn } = createNativeSide(origin, address, isHarmony ? 'harmonyos' : 'android', (id) =>
      clock.globals.setTimeout(() => reportReady(id)),
    )
    const silent = () => undefined
    const error = (...details: unknown[]) => {
      if (!EXPECTED_ERROR.test(String(details[0]))) faults.push(`${address}: ${format(...details)}`)
    }
    const console = { log: silent, info: silent, debug: silent, warn: silent, error }
    const phone = createContext({ ...globals, ...clock.globals, console })

    phone.service = {
      register: (_name: string, { create }: { create(id: string, host: object): { instance: object } }) =>
        Object.assign(phone, create('', { weex: phone.weex }).instance),
    }
    config.runInContext(phone)
    framework.runInContext(phone)
    for (const [key, value] of Object.entries(storage)) phone.uni.setStorageSync(key, value)
    app.runInContext(phone)

    return {
      /** Everything that has been sent to the screen. */
      drawn: () => drawn.join('\n'),
      navigateTo: (url: string) => void phone.uni.navigateTo({ url }),
      isQuiet: network.isQuiet,
      switchOff() {
        network.close()
        clock.stop()
      },
    }
  }
}
