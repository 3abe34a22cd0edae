export { default as UpdateApp } from './components/UpdateApp.vue'
export { getAppVersionInfo } from './appVersion'
export { useVersionText } from './useVersionText'
