export { default as Inquiry } from './components/Inquiry.vue'
export { OTHER_DISEASE } from './prescription'
