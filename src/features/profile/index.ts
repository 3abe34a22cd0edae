export { default as AuthInfoModal } from './components/AuthInfoModal.vue'
