import { reactive, ref } from 'vue'
import { chooseAction } from '@/platform/feedback'

const OTHER = '换一位用药人'

/**
 * For a form that shows a person on record, while its user may type another name. Only they know whether that is a
 * correction or somebody else. Call `settle` when the name has been typed, and again before anything is sent.
 */
export function useNamedPerson(nameOnRecord: () => string | undefined, typedName: () => string) {
  const isOther = ref(false)
  let corrected: string | undefined
  let question: Promise<string | undefined> | undefined

  /** Resolves with false if the form now stands for another person than before, or if the question was dismissed. */
  async function settle() {
    const recorded = nameOnRecord()?.trim()
    const name = typedName().trim()
    if (!recorded || !name) return true

    const wasOther = isOther.value
    if (name === recorded || name === corrected) isOther.value = false
    else if (!wasOther) {
      // Leaving the field asks, and so may the button that was tapped to leave it.
      question ??= chooseAction([`更正“${recorded}”的姓名`, OTHER], { title: `“${name}”与“${recorded}”是同一人吗？` })
      const answer = await question
      question = undefined
      if (!answer) return false
      isOther.value = answer === OTHER
      if (!isOther.value) corrected = name
    }
    return isOther.value === wasOther
  }

  return reactive({ isOther, settle })
}
