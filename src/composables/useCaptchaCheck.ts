import { reactive, ref } from 'vue'
import type { Id } from '@/api/types/common'
import { apiRequest } from '@/common/request'
import { failureText } from '@/utils/failure'
import { useLatest } from './useLatest'

/** The answer to an arithmetic question, and the server's verdict on it. */
export function useCaptchaCheck(question: { captchaId: string; phone: string }, onSolved: (solvedId: Id) => void) {
  const answer = ref('')
  const error = ref('')
  const checking = ref(false)
  const latest = useLatest()

  /** Resets for a new question, and discards a check of the old one that is still running. */
  function clear() {
    latest.cancel()
    answer.value = ''
    error.value = ''
    checking.value = false
  }

  async function check() {
    if (checking.value) return
    error.value = answer.value ? '' : '请输入计算结果'
    if (error.value) return

    const isLatest = latest.begin()
    const { captchaId, phone } = question
    checking.value = true
    try {
      const { data } = await apiRequest('postCaptchaV2', { captcha_id: captchaId, answer: answer.value, phone })
      if (!isLatest()) return
      clear()
      onSolved(data?.id ?? '')
    } catch (failure) {
      if (!isLatest()) return
      clear()
      error.value = failureText(failure, '答案错误，请重试')
    }
  }

  return reactive({ answer, error, checking, check, clear })
}
