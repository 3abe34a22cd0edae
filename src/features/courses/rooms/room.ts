import { computed, reactive, ref } from 'vue'
import { toPath } from '@/platform/navigation'
import { formatCountdown } from '@/utils/duration'
import { useCourse, type RoomQuery } from './course'
import { usePlayback } from './playback'
import { usePlaybackErrors } from './playbackErrors'
import { useProgress } from './progress'
import { useQuiz } from './quiz'
import type { RoomRules } from './roomRules'
import { useVideo } from './video'
import { useWatchGate } from './watchGate'

export const NO_ATTEMPTS = '没有答题次数'

export type Room = ReturnType<typeof createRoom>

/** The one engine of the three rooms: it joins the course, its playback, the watch gate and the quiz. */
export function createRoom(rules: RoomRules, query: RoomQuery) {
  const course = useCourse(rules, query)
  const video = useVideo()
  const progress = useProgress(course)
  const quiz = useQuiz(course, video)
  const gate = useWatchGate(course, video, quiz.qualify)

  /** The science room masks its questions until this is set. */
  const isQuizRevealed = ref(false)

  const playback = usePlayback(course, video, progress, {
    onResumed: startGate,
    onTimeUpdate: gate.countByPosition,
    onEnd: endFakeLive,
  })

  function startGate() {
    if (quiz.hasAttempt && !quiz.isStaffView && !course.record.is_receive) gate.start(quiz.requiredMinutes)
  }

  async function loadQuiz() {
    await quiz.load()
    // The mask would promise a part in the quiz to somebody who has no attempt left.
    const isOver = quiz.questions.length > 0 && !quiz.hasAttempt
    if (quiz.isStaffView || course.record.is_receive || isOver) isQuizRevealed.value = true
    // Where the first load failed, the video has resumed without its gate, and may even have ended.
    if (!playback.hasResumed()) return
    video.credited = video.watched
    startGate()
    if (video.doing === 'ended') endFakeLive()
  }

  /**
   * Opens the quiz when a "fake_live" ends. A viewer who could not seek has seen all of it, whatever the countdown
   * says.
   */
  function endFakeLive() {
    if (!course.isFakeLive) return
    if (!rules.hasSafeguards) return void (gate.left > 0 && gate.open())
    if (!course.record.enable_answer || quiz.isStaffView || course.hasControls) return
    isQuizRevealed.value = true
    if (quiz.hasAttempt && !course.record.is_receive) gate.open()
  }

  async function open() {
    if (!(await course.load(open))) return
    if (await video.connect()) {
      if (course.record.enable_answer) await loadQuiz()
      await playback.resume()
    }
    quiz.isLoading = false
  }

  /** Full marks offer it at once; at the end of the video it is offered to everybody who has no quiz left to answer. */
  const offersReplay = computed(() => {
    const hasEnded = video.doing === 'ended'
    if (video.isRepeat && !hasEnded) return false
    if (quiz.hasFullMarks) return true
    const hasNoQuiz = rules.replaysWithoutQuiz && !quiz.questions.length
    return hasEnded && (quiz.isStaffView || Boolean(course.record.is_receive) || hasNoQuiz)
  })

  const quizButtonText = computed(() => {
    if (course.record.is_receive) return '查看奖励'
    if (quiz.isStaffView) return rules.staffViewText
    if (gate.left > 0) return `${formatCountdown(gate.left)}后可答题`
    if (quiz.offersRetry) return '重新答题'
    return quiz.hasAttempt ? '提交' : NO_ATTEMPTS
  })

  const rates = computed(() => rules.rates(course.record.topic_type, course.isStaff))

  function stepRate() {
    video.rate = rates.value[rates.value.indexOf(video.rate) + 1] ?? 1
    video.applyRate()
  }

  function closeDialog() {
    if (quiz.dialog === 'qualified') isQuizRevealed.value = true
    quiz.dialog = undefined
  }

  return reactive({
    course,
    video,
    progress,
    playback,
    quiz,
    gate,
    offersReplay,
    isQuizRevealed,
    quizButtonText,
    rates,
    hasDialog: computed(() => Boolean(quiz.dialog) || video.doing === 'resting'),
    /** For the complaint form. */
    subject: { live_id: course.id, period_id: course.periodId },
    open,
    loadQuiz,
    stepRate,
    closeDialog,
    openRewards: () => toPath('/pages/live/files/qhLiveRoom/redPacket'),
    onError: usePlaybackErrors(course, video, playback.onFailure),
  })
}
