import { computed, reactive, ref } from 'vue'
import type { SignQuestion } from '@/api/types/healthQuestion'
import { tryRequest } from '@/common/request'
import { asList } from '@/utils/loose'
import { markUnanswered } from './answers'
import { defaultSignData, HISTORY_SOURCES, shownForSex } from './signData'
import { readSignData } from './stored'

/** The sign data of a person who is being edited; `questions` is the model of `SignDataForm`. */
export function useSignData(sex: () => string) {
  const answered = ref(defaultSignData())
  const questions = computed({
    get: () => shownForSex(answered.value, sex()),
    set: (changed: SignQuestion[]) => (answered.value = changed),
  })

  function loadOptions() {
    HISTORY_SOURCES.forEach(async ({ field, entry }) => {
      const rows = (await tryRequest(entry, { noMessage: true }))?.data
      const question = answered.value.find((candidate) => candidate.field === field)
      if (rows && question) question.option = asList(rows).map(({ value }) => value)
    })
  }

  /** Takes over a stored `health_json`, whose option lists may be out of date. */
  function adopt(json?: string) {
    answered.value = readSignData(json)
    loadOptions()
  }

  /** Marks the questions without an answer, and tells whether there are none. */
  function check() {
    answered.value = markUnanswered(answered.value)
    return answered.value.every(({ red }) => !red)
  }

  loadOptions()
  return reactive({ questions, adopt, check, toJson: () => JSON.stringify(questions.value) })
}
