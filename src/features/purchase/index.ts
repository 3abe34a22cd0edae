export { default as ProductRow } from './components/ProductRow.vue'
export type { ChoosableProduct, ChoosableQuote } from './productChoice'
