import { computed, reactive, ref } from 'vue'
import type { MedicationUser } from '@/api/types/family'
import type { SignQuestion } from '@/api/types/healthQuestion'
import { apiRequest } from '@/common/request'
import { defaultSignData, HISTORY_SOURCES, PREGNANCY, shownForSex } from '@/features/health/questions/signData'
import { readStoredSignData } from '@/features/health/questions/stored'
import { createLogger } from '@/utils/logger'
import { asList, parseJson } from '@/utils/loose'

const log = createLogger('signData')

/** The sign data that a new archive starts from: the person's own, else the usual six. Men are not asked about pregnancy. */
export function buildSignData({ health_json, sex }: MedicationUser): SignQuestion[] {
  const hasOwn = Array.isArray(parseJson(health_json))
  // Archives store the pregnancy question with `show` off, although their pages show it.
  const questions = hasOwn ? readStoredSignData(health_json) : shownForSex(defaultSignData(), '')
  return questions.filter(({ field }) => sex !== '男' || field !== PREGNANCY)
}

/** Sign data to be answered. The history questions get today's options as their lists arrive, each on its own. */
export function useSignAnswers(initial: SignQuestion[]) {
  const answers = ref(initial)
  const options = reactive(new Map<string, string[]>())

  for (const { field, entry } of HISTORY_SOURCES) {
    apiRequest(entry).then(
      ({ data }) =>
        options.set(
          field,
          asList(data).map(({ value }) => value),
        ),
      (error) => log.error(`${entry} API 调用失败:`, error),
    )
  }

  /** An answer stays in sight even if its option has been withdrawn since. */
  function withOptions(question: SignQuestion): SignQuestion {
    const current = options.get(question.field)
    const chosen = question.option.filter((option) => question.input.includes(option))
    return current ? { ...question, option: [...new Set([...current, ...chosen])] } : question
  }

  return computed({
    get: () => answers.value.map(withOptions),
    set: (changed: SignQuestion[]) => (answers.value = changed),
  })
}
