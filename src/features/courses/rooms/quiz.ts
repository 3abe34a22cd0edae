/*
 * Runs a quiz from loading its questions to paying out the reward. `load` fills the questions and
 * `qualify` opens them; `choose`, `press` and `submit` then lead through the confirm dialog to the
 * server's marking. Full marks lead to the reward or to the reason there is none, and anything
 * less to the result dialog and, if an attempt is left, to `tryAgain`. `state` guards what the
 * user may do, while `dialog` holds the one dialog that shows.
 */
import { computed, getCurrentScope, reactive, ref } from 'vue'
import type { CourseAnswerResult, CourseQuizQuestion } from '@/api/types/courseRoom'
import { apiRequest, tryRequest, unasked } from '@/common/request'
import { useBusy } from '@/composables/useBusy'
import { useLeave } from '@/composables/useLeave'
import { useWithdrawal } from '@/features/orders/withdrawal/useWithdrawal'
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
  // Staff see the first right option already chosen. For others `choice` stays undefined, which
  // `press` takes as unanswered.
  return { id, type, title, options: asList(options).map(asText), answers: right, choice: right[0] }
}

/** A room's quiz, from its questions to the withdrawal of its reward. */
export function useQuiz(course: Course, video: Video) {
  const { rules } = course
  const scope = getCurrentScope()
  const leave = useLeave()
  const sending = useBusy()
  const withdrawal = useWithdrawal('course', {
    quietFailure: !rules.followsUpWithdrawal,
    onWithdrawn(outcome) {
      // WeChat may report late, to somebody who has closed the dialog and watches again.
      if (dialog.value !== 'reward') return
      dialog.value = undefined
      if (outcome === 'transferred' && rules.followsUpWithdrawal) leave.after(HOME_AFTER_MS, () => switchTab(HOME_PATH))
    },
  })

  const questions = ref<Question[]>([])
  const isLoading = ref(true)
  const failed = ref(false)
  const requiredMinutes = ref(0)
  // Whether the server still allows an attempt. A failed request leaves the last known value.
  const hasAttempt = ref(false)
  /** Options are chosen and submitted while it is open. Once the server has marked them, only a new attempt opens it. */
  const state = ref<'closed' | 'open' | 'marked'>('closed')
  const result = ref<CourseAnswerResult>({})
  // Before any marking both numbers are undefined and thus equal, so the total must be checked
  // too.
  const hasFullMarks = computed(() => {
    const { right_num, total_num } = result.value
    return Boolean(total_num) && right_num === total_num
  })
  const offersRetry = computed(() => state.value === 'marked' && !hasFullMarks.value && hasAttempt.value)
  const dialog = ref<'qualified' | 'confirm' | 'reward' | 'result'>()
  const isStaffView = computed(() => questions.value.some(({ answers }) => answers.length > 0))

  // Leaves the questions alone, so it can also renew `hasAttempt` after a submission without
  // wiping the choices and marks on screen.
  async function fetchDetail() {
    const answer = await tryRequest('getLiveQuestionDetail', course.params)
    isLoading.value = false
    failed.value = !answer
    if (answer) hasAttempt.value = Boolean(answer.data?.enable)
    return answer
  }

  /** When the server fails, the present questions stay and it resolves with false. */
  async function load() {
    isLoading.value = true
    const answer = await course.covered(fetchDetail)
    if (!answer) return false
    requiredMinutes.value = asNumber(answer.data?.watch_time)
    questions.value = asList(answer.data?.question)
      .filter((question) => isRecord(question))
      .map(readQuestion)
    return true
  }

  function qualify() {
    // Qualifying again must not reopen answers that have been marked.
    if (state.value === 'marked') return
    state.value = 'open'
    // A "fake_live" may end while its quiz is being submitted.
    dialog.value ??= 'qualified'
  }

  function choose(question: Question, option: string) {
    // While answers are being sent, a change would make the screen differ from what the server
    // marks.
    if (state.value !== 'open' || sending.active) return
    if (course.record.is_receive || (rules.excludesStaff && course.isStaff)) return
    question.choice = option
  }

  async function tryAgain() {
    // When loading fails the state stays "marked", so the button goes on offering the retry.
    // Success replaces the questions, and with them the old choices and marks.
    if (isLoading.value || !(await load())) return
    const canAnswer = hasAttempt.value && questions.value.length > 0 && !isStaffView.value
    state.value = canAnswer ? 'open' : 'closed'
  }

  /** A tap on the quiz button. */
  function press() {
    if (offersRetry.value) void tryAgain()
    else if (state.value !== 'open') return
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
    state.value = 'marked'
    for (const question of questions.value) {
      // Replies are matched by question id, not by position. A question without a reply keeps
      // `isRight` undefined, which is distinct from wrong.
      const reply = asList(result.value.question_reply).find((mark) => sameId(mark?.question_id, question.id))
      if (reply) question.isRight = Boolean(reply.is_right)
    }
  }

  async function showOutcome() {
    const { no_red_packet_reason: reason } = result.value
    if (hasFullMarks.value) {
      // A reason for no red packet takes the place of the reward dialog, even with full marks.
      dialog.value = reason ? undefined : 'reward'
      if (reason) void alert({ content: reason })
      await course.refresh()
    } else {
      dialog.value = 'result'
      // Renews `hasAttempt`, on which `offersRetry` depends; the value from before the submission
      // would be out of date.
      await course.covered(fetchDetail)
    }
  }

  /** The server may have marked answers whose reply was lost, so ask it before they are sent again. */
  async function askForOutcome() {
    await Promise.all([course.refresh(), unasked(fetchDetail)])
    // An attempt that is left, with nothing received, means the answers did not count, so the quiz
    // stays open to be sent again. Otherwise it is closed as marked, though without marks on the
    // single questions.
    if (state.value !== 'open' || (hasAttempt.value && !course.record.is_receive)) return
    state.value = 'marked'
    dialog.value = undefined
  }

  const submit = () =>
    sending.run(async () => {
      if (rules.hasSafeguards && !course.id) return toast('课程信息缺失')
      if (rules.hasSafeguards && !questions.value.length) return toast('没有答题信息')
      try {
        await postAnswers()
      } catch (error) {
        await askForOutcome()
        // Thrown on after the state is settled, so the failure still reaches `sending.run`.
        throw error
      }
      // The page may have closed while the answers were on their way; then no dialog or further
      // request follows.
      if (scope?.active !== false) await showOutcome()
    })

  return reactive({
    questions,
    isLoading,
    failed,
    requiredMinutes,
    hasAttempt,
    state,
    offersRetry,
    isStaffView,
    result,
    hasFullMarks,
    dialog,
    sending,
    withdrawing: withdrawal.busy,
    load,
    qualify,
    choose,
    press,
    submit,
    withdraw: () => withdrawal.withdraw(result.value.red_packet_id ?? ''),
  })
}
