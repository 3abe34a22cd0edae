/*
 * Builds a new app with its plugins, share mixin and global `$api`, connects the request layer to
 * the session, and returns the app unmounted.
 */
import { createPinia } from 'pinia'
import { createSSRApp } from 'vue'
import App from './App.vue'
import { apiRequest, connectSession } from './common/request'
import { forceLogout } from './common/session'
import { shareMixin } from './features/sharing/share/mpShare'
import { repairRuntime } from './platform/runtimeRepairs'
import { wayHome } from './platform/wayHome'
import { pageCovers } from './platform/withLoading'
import { useWukongImStore } from './store/wukongIm'

export function createApp() {
  const app = createSSRApp(App)
  app.use(createPinia()).use(repairRuntime).use(wayHome).use(pageCovers)
  app.mixin(shareMixin)
  app.config.globalProperties.$api = apiRequest
  // The store is looked up only at sign-in, when Pinia is already installed.
  connectSession({ forceLogout, signInToIm: (config) => useWukongImStore().login(config) })
  return { app }
}
