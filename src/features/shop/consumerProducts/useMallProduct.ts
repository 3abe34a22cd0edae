/*
 * Loads one product and keeps the customer's choice of specs beside it, with a `selection`
 * recomputed whenever either is replaced. Before the answer arrives an empty product stands in, so
 * readers need no null check.
 */
import { computed, shallowRef } from 'vue'
import { apiRequest } from '@/common/request'
import { useResourceOnce } from '@/composables/useResource'
import { toast } from '@/platform/feedback'
import { readProduct } from './product'
import { selectionOf } from './selection'
import { initialChoice, type Choice } from './specs'

export function useMallProduct(id: string) {
  // Shallow: a product may have thousands of combinations, and none of them ever changes.
  const product = shallowRef(readProduct({}))
  const choice = shallowRef<Choice>([])
  const selection = computed(() => selectionOf(product.value, choice.value))

  async function load() {
    product.value = readProduct(await apiRequest('getMallUserProductDetail', { id }))
    // Reads the new product, so it must follow the assignment above.
    choice.value = initialChoice(product.value)
  }

  const source = useResourceOnce(load, { immediate: Boolean(id), onFailure: () => toast('获取民品详情失败') })
  return { product, choice, selection, source }
}
