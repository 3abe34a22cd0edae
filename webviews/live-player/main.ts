import { createApp } from 'vue'
import '../shared/base.scss'
import App from './App.vue'

const app = createApp(App)
app.mount('#app')

// A page that the browser keeps for its back button is only frozen, and goes on when it returns.
window.addEventListener('pagehide', ({ persisted }) => persisted || app.unmount())
