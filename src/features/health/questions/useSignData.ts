import { computed, reactive } from 'vue'
import type { SignQuestion } from '@/api/types/healthQuestion'
import { markUnanswered } from './answers'
import { defaultSignData, shownForSex } from './signData'
import { readSignData } from './stored'
import { useSignAnswers } from './useSignAnswers'

/** The sign data of a person who is being edited, as `read` from their record; `questions` is the model of `SignDataForm`. */
export function useSignData(sex: () => string, read = readSignData) {
  const answered = useSignAnswers(defaultSignData())
  const questions = computed({
    get: () => shownForSex(answered.value, sex()),
    set: (changed: SignQuestion[]) => (answered.value = changed),
  })

  /** Takes over a stored `health_json`. */
  const adopt = (json?: string) => void (answered.value = read(json))

  /** Marks the questions without an answer, and tells whether none of them shows. */
  function check() {
    answered.value = markUnanswered(answered.value)
    return questions.value.every(({ red, show }) => !red || !show)
  }

  return reactive({ questions, adopt, check })
}
