export { default as WriteOffScanner } from './components/WriteOffScanner.vue'
export { couponCodeText } from './writeOffCode'
