import { computed, reactive, ref } from 'vue'
import type { SignQuestion } from '@/api/types/healthQuestion'
import { apiRequest } from '@/common/request'
import { createLogger } from '@/utils/logger'
import { asList } from '@/utils/loose'
import { OTHER } from './answers'
import { HISTORY_SOURCES } from './signData'

const log = createLogger('signData')

/** Sign data to be answered. The history questions get today's options as their lists arrive, each on its own. */
export function useSignAnswers(initial: SignQuestion[]) {
  const answers = ref(initial)
  const options = reactive(new Map<string, string[]>())

  HISTORY_SOURCES.forEach(async ({ field, entry }) => {
    try {
      const { data } = await apiRequest(entry, { noMessage: true })
      const values = asList(data).map(({ value }) => value)
      if (data) options.set(field, values)
    } catch (error) {
      log.error(`${entry} API 调用失败:`, error)
    }
  })

  /** An answer stays in sight even if its option has been withdrawn since. Without a list, a history is told in words. */
  function withOptions(question: SignQuestion): SignQuestion {
    const current = options.get(question.field)
    const chosen = question.option.filter((option) => question.input.includes(option))
    const option = current ? [...new Set([...current, ...chosen])] : question.option
    return { ...question, option: option.length || !question.multiple ? option : [OTHER] }
  }

  return computed({
    get: () => answers.value.map(withOptions),
    set: (changed: SignQuestion[]) => (answers.value = changed),
  })
}
