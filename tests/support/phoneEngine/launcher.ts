import { readFileSync } from 'node:fs'
import { format } from 'node:util'
import { createContext, Script } from 'node:vm'
import { createTimers } from '@/utils/timers'
import { EXPECTED_ERROR } from '../watch'
import { createNativeSide, type Phone } from './nativeSide'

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
 * HarmonyOS gives an app's script no `plus`, and has no call that would take it back. It reaches the page of a
 * `<web-view>` by a context of its own.
 */
const withoutPlus = (code: string) =>
  `((plus, uni) => {${code}\n})(undefined, Object.create(uni, {
    restoreGlobal: {},
    createWebviewContext: { value: (_, page) => page.$getAppWebview().children()[0] },
  }))`

interface Installation {
  frameworkCode: string
  /** The folder of a release. */
  release: string
}

/** Gives the function that switches on a phone with this release, and starts the app. */
export function createLauncher({ frameworkCode, release }: Installation) {
  const read = (name: string) => readFileSync(`${release}/${name}`, 'utf8')
  const config = new Script(read('app-config-service.js'))
  const framework = new Script(frameworkCode, { filename: 'framework.js' })
  const appCode = read('app-service.js')
  let app: Script | undefined

  return function launch(given: Omit<Phone, 'release'>, beforeApp?: () => void) {
    const clock = createClock()
    const native = createNativeSide({ ...given, release }, clock.globals.setTimeout)
    const silent = () => undefined
    const error = (...details: unknown[]) => {
      if (!EXPECTED_ERROR.test(String(details[0]))) given.faults?.push(`${given.address}: ${format(...details)}`)
    }
    const console = { log: silent, info: silent, debug: silent, warn: silent, error }
    const phone = createContext({ ...native.globals, ...clock.globals, console })

    phone.service = {
      register: (_name: string, { create }: { create(id: string, host: object): { instance: object } }) =>
        Object.assign(phone, create('', { weex: phone.weex }).instance),
    }
    config.runInContext(phone)
    framework.runInContext(phone)
    for (const [key, value] of Object.entries(given.storage ?? {})) phone.uni.setStorageSync(key, value)
    beforeApp?.()
    native.switchOn(phone.__uniConfig.tabBar.list)
    const isHarmony = given.osName === 'harmonyos'
    app ??= new Script(isHarmony ? withoutPlus(appCode) : appCode, { filename: 'app-service.js' })
    app.runInContext(phone)

    return {
      ...native,
      navigateTo: (url: string) => void phone.uni.navigateTo({ url }),
      reLaunch: (url: string) => void phone.uni.reLaunch({ url }),
      route: () => String(phone.getCurrentPages().pop()?.route),
      switchOff() {
        native.network.close()
        clock.stop()
      },
    }
  }
}
