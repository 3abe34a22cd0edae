export { default as PickupCodeOrder } from './components/PickupCodeOrder.vue'
