export { default as HomeBanner } from './components/HomeBanner.vue'
export { lectureDuration } from './lectureDuration'
