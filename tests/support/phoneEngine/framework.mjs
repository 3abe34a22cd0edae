// What the native package puts together before it runs an app's script.
import runtime from '@dcloudio/uni-app-plus/dist/uni.runtime.esm.js'
import { initApp } from '@dcloudio/uni-app-plus/dist/uni.vue.js'
import * as vue from 'vue'

function createVueApp(root) {
  const app = vue.createApp(root)
  const mount = app.mount
  initApp(app)
  app.mount = (container) => runtime.__registerApp(mount(container))
  return app
}

Object.assign(globalThis, runtime, { Vue: { ...vue, createVueApp } })
