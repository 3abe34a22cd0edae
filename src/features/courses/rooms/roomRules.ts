/** Everything in which the three rooms behave differently. Their looks are their pages' business. */
export interface RoomRules {
  /** How the error page names the room and its course. */
  labels: { page: string; id: string }
  /** The course's title becomes the page's. */
  takesTitle: boolean
  /** The video shows its own progress bar and play button, and can be dragged. */
  hasControls(topicType: string | undefined, isStaff: boolean): boolean
  /** The speeds to choose from, of which a phone knows 0.5 to 2; with one, there is no speed control. */
  rates(topicType: string | undefined, isStaff: boolean): readonly number[]

  /** Each camp period has its own local progress. */
  savesPerPeriod: boolean
  /** Where "再学一次" starts, and a video without progress. */
  firstSecond: number
  playAfterSeekMs: number
  /**
   * Off only in the legacy room. With safeguards, a room resumes no further than was watched, checks that seeks
   * complete and time updates come, spaces its reports, pauses for the rest reminder, and counts down only while the
   * video plays.
   */
  hasSafeguards: boolean
  /** How long the watch gate waits for a position and a length; undefined where it does not wait. */
  gateRetryMs?: number

  /** Staff neither report progress nor answer. */
  excludesStaff: boolean
  /** A few report time-outs in a row pass in silence. */
  countsTimeouts: boolean
  /** What is sent in place of a missing period. */
  noPeriod: { report: '' | undefined; answer: '' | null }
  playbackErrors: 'mailRepeated' | 'showAndMailIfStuck' | 'show'

  /** The quiz button's text when the questions came with their answers. */
  staffViewText: string
  replaysWithoutQuiz: boolean
  /** A failed transfer gets a modal, and a confirmed one leads to the home tab. */
  followsUpWithdrawal: boolean
}

export const courseRoom: RoomRules = {
  labels: { page: '科普课程页', id: '科普Id' },
  takesTitle: true,
  hasControls: (topicType, isStaff) => topicType === 'video' || (topicType === 'fake_live' && isStaff),
  rates: (_, isStaff) => (isStaff ? [1, 1.5] : [1]),
  savesPerPeriod: true,
  firstSecond: 1,
  playAfterSeekMs: 200,
  hasSafeguards: true,
  gateRetryMs: 3500,
  excludesStaff: false,
  countsTimeouts: true,
  noPeriod: { report: '', answer: null },
  playbackErrors: 'mailRepeated',
  staffViewText: '提交',
  replaysWithoutQuiz: true,
  followsUpWithdrawal: true,
}

export const scienceRoom: RoomRules = {
  ...courseRoom,
  takesTitle: false,
  hasControls: (topicType, isStaff) => topicType !== 'fake_live' || isStaff,
  rates: () => [1],
  savesPerPeriod: false,
  gateRetryMs: 3000,
  excludesStaff: true,
  countsTimeouts: false,
  playbackErrors: 'showAndMailIfStuck',
  staffViewText: '非学员用户，不可答题！',
}

export const legacyRoom: RoomRules = {
  ...courseRoom,
  labels: { page: '直播课程页', id: '直播Id' },
  hasControls: (topicType) => topicType === 'video',
  rates: (topicType, isStaff) => (isStaff && topicType === 'video' ? [1, 2] : [1]),
  savesPerPeriod: false,
  firstSecond: 0,
  playAfterSeekMs: 100,
  hasSafeguards: false,
  gateRetryMs: undefined,
  countsTimeouts: false,
  noPeriod: { report: undefined, answer: '' },
  playbackErrors: 'show',
  replaysWithoutQuiz: false,
  followsUpWithdrawal: false,
}
