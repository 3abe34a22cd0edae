export { default as LoginModal } from './components/LoginModal.vue'
export { default as PharmacySelectionModal } from './components/PharmacySelectionModal.vue'
