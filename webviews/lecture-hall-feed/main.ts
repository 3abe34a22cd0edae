/*
 * Mounts the feed's app, and unmounts it on `pagehide`.
 */
import { createApp } from 'vue'
import '../shared/base.scss'
import App from './App.vue'

const app = createApp(App)
app.mount('#app')
window.addEventListener('pagehide', () => app.unmount())
