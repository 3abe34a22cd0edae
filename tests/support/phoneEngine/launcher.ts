import { readFileSync } from 'node:fs'
import { format } from 'node:util'
import { createContext, Script } from 'node:vm'
import { createTimers } from '@/utils/timers'
import { EXPECTED_ERROR } from '../watch'
import { createNativeSide } from './nativeSide'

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

/** HarmonyOS gives an app's script no `plus`, and has no call that would take it back. */
const withoutPlus = (code: string) =>
  `((plus, uni) => {${code}\n})(undefined, Object.create(uni, { restoreGlobal: {} }))`

interface Installation {
  frameworkCode: string
  /** The folder of a release. */
  bundle: string
  osName: 'android' | 'harmonyos'
}

/** Gives the function that switches on a fresh phone and starts the app at an address. */
export function createLauncher({ frameworkCode, bundle, osName }: Installation, origin: string, faults: string[]) {
  const read = (name: string) => readFileSync(`${bundle}/${name}`, 'utf8')
  const config = new Script(read('app-config-service.js'))
  const framework = new Script(frameworkCode, { filename: 'framework.js' })
  const appCode = osName === 'harmonyos' ? withoutPlus(read('app-service.js')) : read('app-service.js')
  let app: Script | undefined

  return function launch(address: string, storage: object, beforeApp?: () => void) {
    const clock = createClock()
    const reportReady = (id: string) => phone.UniServiceJSBridge.subscribeHandler('onWebviewReady', {}, id)
    const { globals, network, drawn } = createNativeSide(origin, address, osName, (id) =>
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
    beforeApp?.()
    app ??= new Script(appCode, { filename: 'app-service.js' })
    app.runInContext(phone)

    return {
      /** Everything that has been sent to the screen. */
      drawn: () => drawn.join('\n'),
      navigateTo: (url: string) => void phone.uni.navigateTo({ url }),
      reLaunch: (url: string) => void phone.uni.reLaunch({ url }),
      /** The back key, which the arrow in the page's title bar stands for. */
      pressBack: () => void phone.uni.navigateBack({ from: 'backbutton' }),
      route: () => String(phone.getCurrentPages().pop()?.route),
      isQuiet: network.isQuiet,
      switchOff() {
        network.close()
        clock.stop()
      },
    }
  }
}
