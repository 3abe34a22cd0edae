export { default as LegalContent } from './components/LegalContent.vue'
export { default as PrivacyModal } from './components/PrivacyModal.vue'
export { fetchLegalText } from './legalText'
