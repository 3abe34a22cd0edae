import { computed, getCurrentScope, reactive, ref } from 'vue'
import type { CourseAnswerResult, CourseQuizQuestion } from '@/api/types/courseRoom'
import { apiRequest, tryRequest } from '@/common/request'
import { useBusy } from '@/composables/useBusy'
import { useLeave } from '@/composables/useLeave'
import { withdrawRedPacket } from '@/features/orders/withdrawal/withdrawRedPacket'
import { alert, toast } from '@/platform/feedback'
import { HOME_PATH, switchTab } from '@/platform/navigation'
import { asList, asNumber, asRecord, asText, isRecord, sameId } from '@/utils/loose'
import type { Course } from './course'
import type { Video } from './video'

const HOME_AFTER_MS = 2000

export interface Question extends Pick<CourseQuizQuestion, 'id' | 'type' | 'title'> {
  options: string[]
  /** The right options, which only staff are sent. */
  answers: string[]
  choice?: string
  /** Set once the server has marked the choice. */
  isRight?: boolean
}

function readQuestion({ id, type, title, options, answers }: CourseQuizQuestion): Question {
  const right = asList(answers).map(asText)
  return { id, type, title, options: asList(options).map(asText), answers: right, choice: right[0] }
}

/** A room's quiz, from its questions to the withdrawal of its reward. */
export function useQuiz(course: Course, video: Video, onFullMarks: () => unknown) {
  const { rules } = course
  const scope = getCurrentScope()
  const leave = useLeave()
  const sending = useBusy()
  const withdrawing = useBusy()
  let awaitsWechat = false

  const questions = ref<Question[]>([])
  const isLoading = ref(true)
  const failed = ref(false)
  const requiredMinutes = ref(0)
  const hasAttempt = ref(false)
  /** Options can be chosen and submitted. */
  const isOpen = ref(false)
  const offersRetry = ref(false)
  const result = ref<CourseAnswerResult>({})
  const dialog = ref<'qualified' | 'confirm' | 'reward' | 'result'>()
  const isStaffView = computed(() => questions.value.some(({ answers }) => answers.length > 0))

  async function fetchDetail() {
    const answer = await tryRequest('getLiveQuestionDetail', course.beginRequest())
    isLoading.value = false
    failed.value = !answer
    hasAttempt.value = Boolean(answer?.data?.enable)
    if (!answer) questions.value = []
    return answer?.data
  }

  async function load() {
    const detail = await fetchDetail()
    requiredMinutes.value = asNumber(detail?.watch_time)
    questions.value = asList(detail?.question)
      .filter((question) => isRecord(question))
      .map(readQuestion)
  }

  function qualify() {
    isOpen.value = true
    // A "fake_live" may end while its quiz is being submitted.
    dialog.value ??= 'qualified'
  }

  function choose(question: Question, option: string) {
    if (!isOpen.value || sending.active) return
    if (course.record.is_receive || (rules.excludesStaff && course.isStaff)) return
    question.choice = option
  }

  async function tryAgain() {
    offersRetry.value = isOpen.value = false
    questions.value = []
    isLoading.value = true
    await load()
    isOpen.value = questions.value.length > 0 && !isStaffView.value
  }

  /** A tap on the quiz button. */
  function press() {
    if (offersRetry.value) void tryAgain()
    else if (!isOpen.value) return
    else if (questions.value.some(({ choice }) => choice === undefined)) toast('请完成所有题目')
    else dialog.value = 'confirm'
  }

  async function postAnswers() {
    const { data } = await apiRequest('postAnswer', {
      live_id: course.id,
      answers: questions.value.map(({ id, type, choice = '' }) => ({ type, question_id: id, answer: [choice] })),
      watch_time: video.watched,
      period_id: course.periodId || rules.noPeriod.answer,
      ...(course.fromSign && { close_red_packet: true }),
    })
    result.value = asRecord(data)
    isOpen.value = false
    for (const question of questions.value) {
      const reply = asList(result.value.question_reply).find((mark) => sameId(mark?.question_id, question.id))
      if (reply) question.isRight = Boolean(reply.is_right)
    }
  }

  async function showOutcome() {
    const { right_num, total_num, no_red_packet_reason: reason } = result.value
    if (total_num && right_num === total_num) {
      dialog.value = reason ? undefined : 'reward'
      if (reason) void alert({ content: reason })
      await onFullMarks()
    } else {
      dialog.value = 'result'
      await fetchDetail()
      offersRetry.value = hasAttempt.value
    }
  }

  const submit = () =>
    sending.run(async () => {
      if (rules.hasSafeguards && !course.id) return toast('课程信息缺失')
      if (rules.hasSafeguards && !questions.value.length) return toast('没有答题信息')
      await postAnswers()
      if (scope?.active !== false) await showOutcome()
    })

  const withdraw = () =>
    withdrawing.run(async () => {
      const options = { quietFailure: !rules.followsUpWithdrawal, onAnswer: () => (awaitsWechat = true) }
      const { outcome } = await withdrawRedPacket('course', result.value.red_packet_id ?? '', options)
      awaitsWechat = false
      if (outcome === 'legacy' || outcome === 'transferred') dialog.value = undefined
      if (outcome === 'transferred' && rules.followsUpWithdrawal) leave.after(HOME_AFTER_MS, () => switchTab(HOME_PATH))
    })

  /** WeChat does not always report back, so a user who returns from it can try again. */
  function onShow() {
    if (awaitsWechat) awaitsWechat = withdrawing.active = false
  }

  return reactive({
    questions,
    isLoading,
    failed,
    requiredMinutes,
    hasAttempt,
    isOpen,
    offersRetry,
    isStaffView,
    result,
    dialog,
    sending,
    withdrawing,
    load,
    qualify,
    choose,
    press,
    submit,
    withdraw,
    onShow,
  })
}
