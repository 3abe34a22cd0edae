/*
 * Describes what a course room plays for a lesson and how its quiz is set. `recordingOf` starts
 * from one common recording and lays the lesson's own differences over it, so a lesson without an
 * entry still gets a playable video and a quiz.
 */
import type { CourseQuizQuestion, CourseVideoRecord } from '@/api/types/courseRoom'
import { asNumber } from '@/utils/loose'
import { picture } from '../../media/pictures'
import { LESSON_SECONDS, videoUrl } from '../../media/videos'

/** Lessons that each show one side of the course rooms. Every other lesson plays like the first. */
export const RoomLessonId = { video: 31, fakeLive: 32, restReminder: 33, science: 34, legacy: 35 } as const
/**
 * Has to be the id of a row in `periods`, which is where the room lessons are filed.
 */
export const ROOM_PERIOD_ID = 201

/** What a lesson plays, and the terms of its quiz. */
export interface Recording extends Omit<CourseVideoRecord, 'id' | 'title' | 'is_receive' | 'enable_answer'> {
  /**
   * `answers` repeats the option texts word for word, so rewording an option means changing its
   * answer too.
   */
  questions: (CourseQuizQuestion & { answers: string[] })[]
  /**
   * Minutes, unlike `duration`: the default 0.2 is 12 seconds.
   */
  requiredMinutes: number
  attempts: number
  /** Fen. */
  reward: number
}

const QUESTIONS: Recording['questions'] = [
  {
    id: 1,
    type: 'single',
    title: '在家量血压之前，应该先做什么？',
    options: ['喝一杯浓茶', '静坐五分钟', '快走一圈'],
    answers: ['静坐五分钟'],
  },
  {
    id: 2,
    type: 'single',
    title: '血压正常以后，降压药该怎么吃？',
    options: ['遵医嘱继续服用', '马上停药'],
    answers: ['遵医嘱继续服用'],
  },
]

const CERTIFICATES = ['演播室备案证明', '医师执业证书', '电视播出证明', '广告审查准予许可决定书', '广告审查样件']

/**
 * An entry replaces whole fields: `questions: []` leaves the rest reminder lesson with no quiz at
 * all.
 */
const SPECIAL: Record<number, Partial<Recording>> = {
  [RoomLessonId.fakeLive]: { topic_type: 'fake_live' },
  [RoomLessonId.restReminder]: { enabled_afk_restriction: true, questions: [] },
  [RoomLessonId.science]: {
    speaker: '孙慧',
    qualifications: CERTIFICATES.map((name) =>
      picture('licence', `${name} ${name.startsWith('医师') ? '孙慧' : '栖禾健康'}`),
    ),
    tv_name: '栖禾健康频道',
    product_approval_number: '浙药广审（视）第 000000-00001 号',
  },
  [RoomLessonId.legacy]: {
    answer_rule: '看满规定时长即可答题，每人两次机会。\n全部答对可得现金红包，提现到微信钱包。',
  },
}

/**
 * The id may arrive as text, hence `asNumber`. Spreading a missing entry adds nothing. Recordings
 * share one `QUESTIONS` array, so it must not be altered in place.
 */
export const recordingOf = (lessonId: unknown): Recording => ({
  topic_type: 'video',
  play_url: videoUrl('lesson', asNumber(lessonId)),
  duration: LESSON_SECONDS,
  questions: QUESTIONS,
  requiredMinutes: 0.2,
  attempts: 2,
  reward: 150,
  ...SPECIAL[asNumber(lessonId)],
})
