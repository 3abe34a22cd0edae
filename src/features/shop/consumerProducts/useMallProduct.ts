import { computed, ref, shallowRef } from 'vue'
import { tryRequest } from '@/common/request'
import { toast } from '@/platform/feedback'
import { readProduct } from './product'
import { selectionOf } from './selection'
import { initialChoice, type Choice } from './specs'

export function useMallProduct(id: string) {
  // Shallow: a product may have thousands of combinations, and none of them ever changes.
  const product = shallowRef(readProduct({}))
  const choice = shallowRef<Choice>([])
  const loading = ref(true)
  const selection = computed(() => selectionOf(product.value, choice.value))

  function applyProductRecord(answer: object) {
    product.value = readProduct(answer)
    choice.value = initialChoice(product.value)
  }

  async function load() {
    const answer = await tryRequest('getMallUserProductDetail', { id })
    if (answer) applyProductRecord(answer)
    else toast('获取民品详情失败')
    loading.value = false
  }

  if (id) void load()
  return { product, choice, selection, loading }
}
