/*
 * Runs whole rooms from createRoom against a scripted player, a scripted server and a fake clock,
 * and judges them by the requests sent, the modals and toasts shown, the progress stored and the
 * state the room exposes. A scene sets up the server's answers and the signed-in user, creates the
 * room and opens it; the test then moves the clock, with or without time updates from the player.
 * Player and room call each other: the room plays, pauses and seeks the player, whose play and
 * pause report back to room.playback. The answers object stays shared with the server after
 * opening, so a test can change a reply halfway. Progress meant to be resumed has to be stored
 * before the room is opened.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { phone } from '@testing/phone'
import { deferred, inPage } from '@testing/scope'
import { connectSession } from '@/common/request'
import { saveAuthTokens } from '@/common/request/tokens'
import { beginSession, endSession, forceLogout } from '@/common/session'
import { device } from '@/platform/device'
import { storage } from '@/platform/storage'
import { useUserStore } from '@/store/user'
import { useVideoProgressStore } from '@/store/videoProgress'
import { formatCountdown, scienceLength } from '@/utils/duration'
import type { RoleName } from '@/utils/roles'
import type { RoomQuery } from './course'
import { createRoom } from './room'
import { courseRoom, legacyRoom, scienceRoom, type RoomRules } from './roomRules'

// Vitest hoists this call above the imports, so the room is built on the mock. Showing and hiding
// the page is therefore played by hand, through onShow and onHide of the playback and the gate.
vi.mock('@/composables/usePageShow')

type Outcome = Awaited<ReturnType<typeof phone.server>>
/**
 * Fragments of a URL, not whole names: both `sent` and the scripted server look for them with
 * includes(), so 'periodic' also finds a request to "periodicdLive".
 */
type Endpoint = 'info' | 'exam' | 'progress' | 'periodic' | 'submit' | 'withdraw' | 'email'

/**
 * In seconds, like every position and watch time here, whereas the watch_time of a quiz is in
 * minutes: 2.5 there makes a gate of 150 seconds.
 */
const LENGTH = 4000
const QUESTION = { id: 1, type: 'single', title: '题', options: ['甲', '乙'] }
/**
 * A request that fails without any HTTP reply. In createReports it counts towards the pause only
 * if the room's rules count timeouts.
 */
const TIMEOUT = { errMsg: 'request:fail timeout' }
const REPORT_FAILED = '进度上报失败，请稍后重试'

const ok = (data: unknown) => ({ body: { code: 200, data } })
/**
 * Moves the fake clock and lets promises settle in between. wait(0) therefore flushes replies that
 * are already due without letting time pass.
 */
const wait = (ms: number) => vi.advanceTimersByTimeAsync(ms)
const sent = (endpoint: Endpoint) => phone.requests.filter(({ url }) => url.includes(endpoint)).map(({ data }) => data)
const modalTexts = () => phone.modals.map(({ content }) => content)
const stored = (key = '7') => useVideoProgressStore().getVideoProgressById(key)
/**
 * Stands for an earlier visit to course 7, the id that open() uses. The room reads it while
 * resuming, so it has to run before open().
 */
const store = (progress: number, watchTime: number) =>
  useVideoProgressStore().SET_VIDEO_PROGRESS({ videoId: 7, progress, watchTime })

interface Scene {
  rules?: RoomRules
  query?: RoomQuery
  roles?: RoleName[]
  /**
   * Merged over the default course record, and `quiz` over the default quiz. Both have no effect
   * if `answers` already holds an entry for 'info' or 'exam', because that entry replaces the
   * default as a whole.
   */
  record?: object
  quiz?: object
  answers?: Partial<Record<Endpoint, Outcome | Promise<Outcome>>>
  length?: number
  /** The browser refuses to play. */
  refuses?: boolean
  /** An iPhone forgets a seek that comes before its first play. */
  forgetsFirstSeek?: boolean
}

/** Opens a room over a player that does as it is told and sends four time updates a second while `watch` runs. */
async function open({
  rules = courseRoom,
  query,
  roles = [],
  record,
  quiz,
  answers = {},
  length = LENGTH,
  refuses,
  forgetsFirstSeek,
}: Scene = {}) {
  // The methods use `room`, which is declared further down. That works because they run after
  // createRoom has returned; a play or pause during creation would hit the uninitialised constant.
  const player = {
    position: 0,
    isPlaying: false,
    play() {
      // A player that already plays sends no second play event. pause() has no such check and
      // reports each call, so a test that needs a silent stop or start sets isPlaying directly.
      if (refuses || player.isPlaying) return
      player.isPlaying = true
      room.playback.onPlay()
    },
    pause() {
      player.isPlaying = false
      room.playback.onPause()
    },
    seek: vi.fn((seconds: number) => {
      // The mock records the call even if the position stays, so a forgotten seek can still be
      // counted.
      if (player.isPlaying || !forgetsFirstSeek) player.position = seconds
    }),
    playbackRate: vi.fn(),
  }
  // Has to be in place before the room is created. Every context is the same object, so when the
  // room changes to another player, its seeks still end up in this mock.
  Object.assign(uni, { createVideoContext: () => player, setNavigationBarTitle: vi.fn() })
  Object.assign(uni, { getSystemInfoSync: () => ({ model: 'X1' }) })
  useUserStore().SET_USERINFO({ id: 1, union_id: 'a', roles })
  storage.set('Authorization', 'bearer')

  // Fills in the defaults on the caller's own object instead of a copy. A test that keeps a
  // reference can replace an entry later, and the next request gets the new reply.
  answers.info ??= ok({ title: '课', play_url: 'v.mp4', topic_type: 'video', enable_answer: true, ...record })
  answers.exam ??= ok({ enable: true, watch_time: 2.5, question: [QUESTION], ...quiz })
  // The entries are read anew at each request and the first fragment found in the URL wins. An
  // endpoint without an entry succeeds with null as its data.
  phone.server = ({ url }) => Object.entries(answers).find(([endpoint]) => url.includes(endpoint))?.[1] ?? ok(null)

  // createReports asks for the current scope while it is being set up, so the room has to be
  // created inside the page's scope. Leaving the page is what later makes it drop late answers.
  const { result: room, leave } = inPage(() => createRoom(rules, { id: '7', ...query }))
  // Not awaited, because a reply may be held back by the test and nothing moves the fake clock
  // meanwhile. The 200 ms that follow let the opening get as far as its answers allow.
  void room.open()
  await wait(200)

  // Time passes even while the player stands still, but then no update is sent. Steps of 0.25 add
  // up exactly in floating point, which lets tests compare positions with toBe.
  async function watch(seconds: number) {
    for (let updates = 0; updates < seconds * 4; updates++) {
      await wait(250)
      if (!player.isPlaying) continue
      player.position += 0.25
      room.playback.onTimeUpdate({ currentTime: player.position, duration: length })
    }
    // Lets the reply to a report from the last update arrive before the test looks at the result.
    await wait(0)
  }

  /** A browser reports a pause before the end. */
  function end() {
    player.pause()
    room.playback.onEnded()
  }

  return { room, player, answers, leave, watch, end }
}

// The fake clock also drives Date.now(), from which createReports measures the gap between two
// reports.
beforeEach(() => void vi.useFakeTimers())

describe('resuming', () => {
  // Columns: stored position and watch time, the server's record, then the expected position and
  // watch time. An undefined record means that the stored progress suffices and no request is
  // made. The course room does not resume beyond what was watched: 300 with 120.5 watched gives
  // 120, while the legacy room keeps 300. It also turns to the server if either stored number is
  // 0, as in [0, 50] and [1, 0].
  it.each([
    ['course', courseRoom, undefined, { progress: 0 }, 1, 0],
    ['course', courseRoom, undefined, null, 1, 0],
    ['course', courseRoom, undefined, { progress: 300, watch_time: 120.5 }, 120, 120.5],
    ['course', courseRoom, [300, 120], undefined, 120, 120],
    ['course', courseRoom, [0, 50], { progress: 9, watch_time: 9 }, 9, 9],
    ['course', courseRoom, [1, 0], { progress: 9, watch_time: 9 }, 9, 9],
    ['science', scienceRoom, [30.5, 40], undefined, 30, 40],
    ['legacy', legacyRoom, [300, 120], undefined, 300, 120],
    ['legacy', legacyRoom, [0, 50], undefined, 0, 50],
    ['legacy', legacyRoom, undefined, { progress: 0 }, 0, 0],
  ])('the %s room (case %#)', async (_, rules, local, server, position, watched) => {
    if (local) store(local[0] ?? 0, local[1] ?? 0)
    const { room, player } = await open({ rules, answers: { progress: ok(server) } })
    // Compares the whole list of calls, so a second seek would fail as well as a wrong one.
    expect(player.seek.mock.calls).toEqual([[position]])
    expect([player.isPlaying, room.video.watched]).toEqual([true, watched])
    expect(sent('progress')).toHaveLength(server === undefined ? 0 : 1)
  })

  it.each([courseRoom, scienceRoom, legacyRoom])(
    'seeks again if the player starts from the beginning, and reports nothing before that (%#)',
    async (rules) => {
      store(120, 120)
      const { watch, leave } = await open({ rules, forgetsFirstSeek: true })
      await watch(6)
      expect(sent('periodic')[0]).toMatchObject({ progress: 120 })
      leave()
      // closeTo(125, -1) accepts a difference below 5 seconds, closeTo(125, 0) one below half a
      // second.
      expect(stored()).toMatchObject({ progress: expect.closeTo(125, -1), watchTime: expect.closeTo(125, 0) })
    },
  )

  it('repeats a forgotten seek even if the backup timer counts by then', async () => {
    store(120, 120)
    const { player, watch } = await open({ forgetsFirstSeek: true })
    // The player runs for four seconds without a time update, so the room's own clock has taken
    // over before the first update reveals a position near the beginning.
    await wait(4000)
    await watch(5)
    expect(player.position).toBeCloseTo(125, 0)
  })

  it('lets a video start over that was resumed at its very end, but not by itself', async () => {
    store(LENGTH, LENGTH)
    const { room, player, watch, end } = await open()
    await wait(2000)
    end()
    room.playback.onShow()
    expect(player.isPlaying).toBe(false)

    // The user starts the video again at 0. Ending at 2 shows that the room did not mistake this
    // for a forgotten seek and jump back to the stored end.
    player.position = 0
    player.play()
    await watch(2)
    expect(player.position).toBe(2)
  })

  it('leaves it at that if the video cannot be sought', async () => {
    store(120, 120)
    const { player, watch } = await open()
    // From here seeks are recorded but change nothing. The seek made while opening has already
    // worked, so the position is put back to 0 by hand.
    player.seek.mockImplementation(() => 0)
    player.position = 0
    await watch(10)
    expect([player.position, sent('periodic').length > 0]).toEqual([10, true])
  })

  it.each([
    [courseRoom, '7:45'],
    [scienceRoom, '7'],
    [legacyRoom, '7'],
  ])('keeps the progress of a period under the key of its room (%#)', async (rules, key) => {
    const { watch, leave } = await open({ rules, query: { period_id: '45' } })
    await watch(3)
    leave()
    // Compares the whole map, so a second entry under another key would fail too.
    expect(storage.get('videoProgressMap')).toEqual({
      [key]: expect.objectContaining({ watchTime: expect.closeTo(3, 0) }),
    })
  })

  it('reports and saves nothing until a resume has succeeded, for which a playing video keeps asking', async () => {
    const { room, player, answers, watch } = await open({ answers: { progress: { status: 500 } } })
    player.play()
    await watch(11)
    // report() returns at once unless the progress is 'restored', so eleven seconds of playback
    // leave neither a request nor a stored entry.
    expect([room.progress.status, sent('periodic'), stored()]).toEqual(['failed', [], null])

    answers.progress = ok({ progress: 100, watch_time: 100 })
    await watch(8)
    // The first report carries exactly the 100 seconds from the server: what was played before the
    // resume is not added to them.
    expect(sent('periodic')).toMatchObject([{ watch_time: 100 }, { progress: 105, watch_time: expect.closeTo(105, 0) }])
  })

  it.each([() => endSession(), () => beginSession({ id: 2 })])(
    'leaves the next account nothing (%#)',
    async (changeAccount) => {
      const { watch, leave } = await open()
      await watch(6)
      // The account changes while the room is still open. Leaving normally saves the progress,
      // which here must not end up with the next user.
      void changeAccount()
      leave()
      expect(stored()).toBeNull()
    },
  )

  it('goes on without a gate when the quiz cannot be fetched', async () => {
    const { room, player, watch } = await open({ answers: { exam: { status: 500 } } })
    await watch(1)
    expect([player.isPlaying, room.gate.left, room.quiz.isLoading]).toEqual([true, 0, false])
  })
})

describe('reports', () => {
  it('say nothing when the session has ended, and the same user goes on with their progress', async () => {
    const { player, answers, watch, leave } = await open({ answers: { periodic: { status: 401 } } })
    connectSession({ forceLogout, signInToIm: async () => undefined })
    await watch(6)
    // handleFailure pauses and shows a modal for an ordinary failure. For a lost session the video
    // stops too, but without a modal.
    expect([player.isPlaying, modalTexts()]).toEqual([false, []])

    await saveAuthTokens({ token: 'new' })
    beginSession({ id: 1, union_id: 'a' })
    answers.periodic = ok(null)
    player.play()
    await watch(20)
    leave()
    expect(stored()?.watchTime).toBeGreaterThan(15)
  })

  it('leave nothing of a guest on the phone for whoever signs in next', async () => {
    const { watch, leave } = await open()
    // The token disappears while the room is open. The entry that is left must hold a watch time
    // of 0, not the 20 seconds watched.
    storage.remove('Authorization')
    await watch(20)
    leave()
    expect(stored()?.watchTime).toBe(0)
  })

  // The reply never comes, so isInFlight stays set. With safeguards that blocks every further
  // report, which leaves 1; the legacy room has none and sends 3 in ten seconds. Staff are stopped
  // before the guards, by rules.excludesStaff.
  it.each([
    ['course', courseRoom, [], 1],
    ['legacy', legacyRoom, [], 3],
    ['science, for staff', scienceRoom, ['shop'], 0],
  ] as const)('while one is unanswered in the %s room', async (_, rules, roles, count) => {
    const { watch } = await open({ rules, roles: [...roles], answers: { periodic: deferred<Outcome>().promise } })
    await watch(10)
    expect(sent('periodic')).toHaveLength(count)
    // Tests for the key itself, since a period_id of null and a missing one would look alike by
    // value.
    if (count) expect('period_id' in (sent('periodic')[0] ?? {})).toBe(rules !== legacyRoom)
  })

  it('that are answered after leaving do not set the saved progress back', async () => {
    const answer = deferred<Outcome>()
    const { watch, leave } = await open({ answers: { periodic: answer.promise } })
    await watch(20)
    leave()
    answer.resolve(ok(null))
    await wait(0)
    // Opened at second 1, twenty seconds of watching lead to 21, saved on leaving. The answer
    // belongs to a report from an earlier position, which save() would have put in its place if
    // the scope were still active.
    expect(stored()).toMatchObject({ progress: 21, watchTime: 20 })
  })

  // The replies arrive at once, so it is the time since lastSentAt that holds reports back. Four
  // seconds of updates have room for two reports three seconds apart, not for a third.
  it('are at least three seconds apart', async () => {
    const { room } = await open()
    for (let update = 0; update < 40; update++) {
      room.playback.onTimeUpdate({ currentTime: 2, duration: LENGTH })
      await wait(100)
    }
    expect(sent('periodic')).toHaveLength(2)
  })

  it('of a "fake_live" never go backwards, except once after its end', async () => {
    store(600, 600)
    const { player, watch, end } = await open({ record: { topic_type: 'fake_live' } })
    // Below the stored 600, so passesGuards drops every report up to second 105.
    player.position = 100
    await watch(5)
    expect(sent('periodic')).toEqual([])

    end()
    player.play()
    await watch(10)
    // The end permits one step back, which the report at 110 uses up. Its answer stores 110 in
    // place of 600, so 115 is again a step forward and needs no permission.
    expect(sent('periodic')).toMatchObject([{ progress: 110 }, { progress: 115 }])
  })

  it('may time out three times in the course room, and then offer to go on', async () => {
    const { player, watch } = await open({ answers: { periodic: TIMEOUT } })
    // Up to three timeouts fall into these ten seconds and are merely logged. The next five bring
    // the fourth, which reaches TIMEOUTS_UNTIL_PAUSE and pauses the video.
    await watch(10)
    expect(phone.modals).toEqual([])
    await watch(5)
    expect([player.isPlaying, phone.modals]).toMatchObject([
      false,
      [{ content: REPORT_FAILED, confirmText: '继续观看' }],
    ])

    // handleFailure does not look at how the modal was closed: it sets the count back to 0 and
    // plays on. The following 15 seconds therefore stay below four timeouts.
    phone.modals[0]?.close(false)
    await watch(15)
    expect([player.isPlaying, phone.modals.length]).toEqual([true, 1])
  })

  // A timeout is tolerated only where rules.countsTimeouts is set, so the first two rooms stop at
  // once. The course room does the same for a 500, whose own message is shown instead of the
  // fallback text.
  it.each([
    [scienceRoom, TIMEOUT, REPORT_FAILED],
    [legacyRoom, TIMEOUT, REPORT_FAILED],
    [courseRoom, { status: 500, body: { msg: '繁忙' } }, '繁忙'],
  ])('pause the video at their first other failure (%#)', async (rules, periodic, text) => {
    const { player, watch } = await open({ rules, answers: { periodic } })
    await watch(1)
    expect([player.isPlaying, modalTexts()]).toEqual([false, [text]])
  })

  it('go on by the clock when the player sends no time updates', async () => {
    store(200, 300)
    const { room, player } = await open({ roles: ['shop'] })
    room.stepRate()
    await wait(8000)
    // Eight seconds pass, but the clock counts five, as it takes over only after the player has
    // been silent for a while. At 1.5 times the speed they make 7.5 seconds of video: 200 becomes
    // 207.5, sent as 207, while the watch time grows by real seconds from 300 to 305.
    expect(sent('periodic')).toMatchObject([{ progress: 207, watch_time: 305 }])

    room.playback.onTimeUpdate({ currentTime: 1, duration: LENGTH })
    await wait(2000)
    player.pause()
    await wait(20_000)
    // The update for second 1 does not pull the position back. The watch time gains the two
    // seconds before the pause and nothing in the twenty after it.
    expect([room.video.position, room.video.watched, sent('periodic').length]).toEqual([207.5, 307, 1])
  })
})

describe('the watch time', () => {
  it('leaves out the time for which the system had frozen the app', async () => {
    const { room, player, watch } = await open()
    await watch(10)
    // setSystemTime moves Date.now() without firing timers, which is how a suspended app finds the
    // clock on waking. Neither of the two hours may be counted, including the one just before the
    // pause.
    vi.setSystemTime(Date.now() + 3_600_000)
    await watch(5)
    vi.setSystemTime(Date.now() + 3_600_000)
    player.pause()
    expect(room.video.watched).toBeCloseTo(14, 0)
  })

  it('counts while a video advances, even if no play event has told of it', async () => {
    const { room, player, watch } = await open()
    await watch(5)
    player.pause()
    // Sets the flag without calling play(), so the room gets time updates but no play event.
    player.isPlaying = true
    await watch(10)
    expect(room.video.watched).toBeCloseTo(14, 0)

    // The last time update of a paused video may come late.
    player.pause()
    room.playback.onTimeUpdate({ currentTime: player.position + 0.25, duration: LENGTH })
    await wait(10_000)
    expect([room.video.isPlaying, room.video.watched]).toEqual([false, expect.closeTo(14, 0)])
  })
})

it('reminds of a rest at each full half hour, and counts nothing until the user goes on', async () => {
  store(10, 3595)
  const { room, player, watch } = await open({ record: { enabled_afk_restriction: true } })
  // 3595 and four seconds stay below 3600, the full half hour at which the reminder comes. In the
  // minute that follows the player is paused at exactly 3600, and the remaining time counts for
  // nothing.
  await watch(4)
  expect(room.video.doing === 'resting').toBe(false)
  await watch(60)
  expect([room.video.doing === 'resting', player.isPlaying, room.video.watched]).toEqual([true, false, 3600])

  room.playback.endRest()
  await watch(5)
  expect([room.video.doing === 'resting', player.isPlaying, room.video.watched]).toEqual([false, true, 3605])
})

describe('the watch gate', () => {
  // Of the 150 seconds the course room has counted the 10 of playback, which leaves 140. The
  // legacy room also counts the 10 of the pause, which leaves 130. The 10 with the page hidden
  // count in neither.
  it.each([
    [courseRoom, '2分钟20秒后可答题'],
    [legacyRoom, '2分钟10秒后可答题'],
  ])(
    'counts by the clock, which a hidden page stops, and a pause too except in the legacy room (%#)',
    async (rules, text) => {
      const { room, player, watch } = await open({ rules })
      await watch(10.25)
      player.pause()
      await wait(10_000)
      room.gate.onHide()
      await wait(10_000)
      expect(room.quizButtonText).toBe(text)

      room.gate.onShow()
      room.playback.onShow()
      await watch(140)
      expect([room.quiz.dialog, room.quizButtonText]).toEqual(['qualified', '提交'])
    },
  )

  it.each([
    [courseRoom, 3500],
    [scienceRoom, 3000],
  ])('starts after the watchdog and its retry, but does not run for a stopped video (%#)', async (rules, retryMs) => {
    const { room } = await open({ rules, refuses: true })
    // One millisecond before the retry is over there is no gate yet. Afterwards it stands at its
    // full 150 seconds, and neither time nor a return to the page lowers it while the video is
    // stopped.
    await wait(1300 + retryMs - 1)
    expect(room.gate.left).toBe(0)
    await wait(200_000)
    expect(room.gate.left).toBe(150)

    room.gate.onHide()
    room.gate.onShow()
    await wait(200_000)
    expect(room.gate.left).toBe(150)
  })

  // The quiz requires the whole 4000 seconds. With 3990 watched, nine more leave about one second,
  // which may run out after the end; with 3000 watched, about a thousand are missing and the gate
  // stays.
  it.each([
    ['runs out after the end of a video that was seen whole', 3990, 'qualified'],
    ['stands still for who dragged the video to its end', 3000, undefined],
  ])('%s', async (_, watched, dialog) => {
    store(watched, watched)
    const { room, watch, end } = await open({ quiz: { watch_time: LENGTH / 60 } })
    await watch(9)
    end()
    await wait(5000)
    expect([room.quiz.dialog, room.gate.left > 0]).toEqual([dialog, !dialog])
  })

  it('starts once a failed quiz has been loaded again, but not over a reward received', async () => {
    const answers: Scene['answers'] = { exam: { status: 500 } }
    const { room, watch } = await open({ answers })
    await watch(1)
    answers.exam = ok({ enable: true, watch_time: 2.5, question: [QUESTION] })
    await room.loadQuiz()
    // The second watched before the quiz arrived is taken into account: 150 - 1 = 149.
    expect(room.gate.left).toBeCloseTo(149, 0)

    // A gate of 0.1 minutes is 6 seconds, so ten seconds of watching would open the quiz if the
    // reward did not keep it closed.
    const received = await open({ record: { is_receive: true }, quiz: { watch_time: 0.1 } })
    await received.watch(10)
    expect([received.room.quiz.state, received.room.hasDialog]).toEqual(['closed', false])
  })

  it('counts a "fake_live" by its position, and by the watch time on the backup timer', async () => {
    store(100, 120)
    const first = await open({ record: { topic_type: 'fake_live' } })
    await first.watch(10)
    // Position 100 + 10 leaves 150 - 110 = 40. By the watch time, which began at 120, it would be
    // 30 at most.
    expect(first.room.gate.left).toBe(40)

    // The backup timer may also take over later, when a play after a return begins slowly.
    first.player.pause()
    first.room.playback.onShow()
    await wait(4000)
    await first.watch(10)
    // By its position of 120 the gate would still have 30 seconds left, so a value below 25 shows
    // that the watch time has been used.
    expect(first.room.gate.left).toBeLessThan(25)
    // Leaving saves the progress, so the room has to be left before the starting values are stored
    // again for the second one.
    first.leave()

    store(100, 120)
    const { room } = await open({ record: { topic_type: 'fake_live' } })
    await wait(15_000)
    expect(room.gate.left).toBe(20)
    await wait(20_000)
    expect(room.quiz.dialog).toBe('qualified')
  })

  it.each<[string, Scene]>([
    ['a video', { quiz: { watch_time: 0.1 } }],
    ['a video that is required whole', { quiz: { watch_time: 10 / 60 } }],
    ['a "fake_live"', { record: { topic_type: 'fake_live' }, quiz: { watch_time: 0 } }],
    ['the legacy room', { rules: legacyRoom, quiz: { watch_time: 0.1 } }],
  ])('opens a quiz that has only loaded after the end: %s', async (_, { quiz, ...scene }) => {
    // The failing quiz keeps the gate from existing until the video is over. Nine seconds are
    // watched of a video of ten, so the row that requires it whole still has about a second to run
    // after the quiz has loaded.
    const answers: Scene['answers'] = { exam: { status: 500 } }
    const { room, watch, end } = await open({ ...scene, answers, length: 10 })
    await watch(9)
    end()
    expect(room.offersReplay).toBe(scene.rules !== legacyRoom)

    answers.exam = ok({ enable: true, question: [QUESTION], ...quiz })
    await room.loadQuiz()
    await wait(3000)
    expect([room.quiz.state, room.quizButtonText, room.offersReplay]).toEqual(['open', '提交', false])
  })

  it.each<[string, Scene, boolean]>([
    ['a customer', {}, true],
    ['the legacy room', { rules: legacyRoom }, true],
    ['staff, who can seek', { roles: ['manager'] }, false],
    ['no attempt left', { quiz: { enable: false } }, false],
    ['a reward received', { record: { is_receive: true } }, false],
  ])('at the end of a "fake_live": %s', async (_, scene, opens) => {
    const { room, watch, end } = await open({ ...scene, record: { ...scene.record, topic_type: 'fake_live' } })
    // One second is far from the 150 of the gate, so it is the end of the video that opens the
    // quiz here.
    await watch(1)
    end()
    expect([room.quiz.state, room.hasDialog]).toEqual([opens ? 'open' : 'closed', opens])
  })
})

describe('the quiz', () => {
  // Brings a room to the point where its answers have been sent. The server's watch time of 150
  // equals the gate, so a single time update opens the quiz. The first press comes before any
  // choice and earns the toast, the second asks for confirmation. `afterwards` changes the
  // server's replies just before the submission, so the opening still sees the normal ones.
  async function answer(scene: Scene, result: unknown, afterwards: Scene['answers'] = {}) {
    const answers = { progress: ok({ watch_time: 150 }), submit: ok(result), withdraw: ok({ old_version: true }) }
    const opened = await open({ ...scene, answers })
    const { quiz } = opened.room
    await opened.watch(0.25)
    quiz.press()
    expect(phone.toasts).toEqual(['请完成所有题目'])
    quiz.questions.forEach((question) => quiz.choose(question, '乙'))
    quiz.press()
    Object.assign(answers, afterwards)
    // Two submissions at once stand for a double tap; the tests expect a single request.
    await Promise.all([quiz.submit(), quiz.submit()])
    return opened
  }

  it.each<[Scene, object]>([
    [{}, { period_id: null }],
    [{ query: { fromSign: '1', period_id: '45' } }, { period_id: '45', close_red_packet: true }],
    [{ rules: legacyRoom }, { period_id: '' }],
  ])('is sent and withdrawn once, however often it is tapped (%#)', async (scene, fields) => {
    const { room } = await answer(scene, { right_num: 1, total_num: 1, prize_type: 0, red_packet_id: 3 })
    const answers = [{ type: 'single', question_id: 1, answer: ['乙'] }]
    expect(sent('submit')).toEqual([expect.objectContaining({ answers, watch_time: 150, ...fields })])
    // objectContaining ignores extra keys, so the absence of close_red_packet needs a check of its
    // own.
    expect('close_red_packet' in (sent('submit')[0] ?? {})).toBe('close_red_packet' in fields)
    expect([room.quiz.dialog, room.offersReplay]).toEqual(['reward', true])

    await Promise.all([room.quiz.withdraw(), room.quiz.withdraw()])
    expect([sent('withdraw').length, room.quiz.dialog]).toEqual([1, undefined])
  })

  it.each([
    ['leads home', false, ['switchTab /pages/index/index']],
    ['is late for a student who watches again', true, []],
  ])("WeChat's report of a withdrawal %s", async (_, watchesAgain, navigations) => {
    // Without old_version in the reply, withdraw() goes on to the merchant transfer. Holding back
    // its result leaves time to close the dialog first, after which the late result must not
    // navigate away.
    const report = deferred<void>()
    vi.spyOn(device.merchantTransfer, 'requestMerchantTransfer').mockReturnValue(report.promise)
    const { room } = await answer({}, { right_num: 1, total_num: 1, prize_type: 0 }, { withdraw: ok({}) })
    void room.quiz.withdraw()
    await wait(0)
    if (watchesAgain) room.closeDialog()
    report.resolve()
    await wait(2000)
    expect([room.quiz.dialog, phone.navigations]).toEqual([undefined, navigations])
  })

  it.each([true, false])('is masked in the science room while an attempt is left: %s', async (enable) => {
    const { room } = await open({ rules: scienceRoom, quiz: { enable } })
    expect(room.isQuizRevealed).toBe(!enable)
  })

  it('keeps its dialog and its choices while it is being submitted', async () => {
    // The submission is never answered, so everything after quiz.submit() happens while it is
    // under way. The later choice of 甲 must not replace the 乙 that was sent.
    const answers = { progress: ok({ watch_time: 150 }), submit: deferred<Outcome>().promise }
    const { room, watch, end } = await open({ record: { topic_type: 'fake_live' }, answers })
    const { quiz } = room
    const chooseAll = (option: string) => quiz.questions.forEach((question) => quiz.choose(question, option))
    await watch(0.25)
    chooseAll('乙')
    quiz.press()
    end()
    expect(quiz.dialog).toBe('confirm')

    void quiz.submit()
    room.closeDialog()
    chooseAll('甲')
    expect(quiz.questions).toMatchObject([{ choice: '乙' }])
  })

  it('stays closed at the end of a "fake_live" once it has been marked', async () => {
    const result = { right_num: 1, total_num: 1, no_red_packet_reason: '已领完' }
    const { room, end } = await answer({ record: { topic_type: 'fake_live' } }, result)
    // This end would open an unanswered quiz, as the end of a "fake_live" does for customers, but
    // a marked one keeps its state and shows no dialog.
    end()
    expect([room.quiz.state, room.quiz.dialog]).toEqual(['marked', undefined])
  })

  it.each([
    ['reward', { right_num: 1, total_num: 1, prize_type: 0 }, '提交'],
    ['result', { right_num: 0, total_num: 1 }, '重新答题'],
  ])('keeps its %s when the server fails afterwards', async (dialog, result, text) => {
    // The course and the quiz fail from the submission on. Reloading them must not turn the room
    // into a failed one or take away the result just received.
    const { room, answers } = await answer({}, result, { info: { status: 500 }, exam: { status: 500 } })
    expect([room.course.failure, room.quiz.dialog, room.quizButtonText]).toEqual([undefined, dialog, text])

    if (!room.quiz.offersRetry) return
    room.quiz.press()
    await wait(0)
    // A retry whose quiz cannot be fetched leaves the old questions and the retry button in place,
    // so the next press can try again.
    expect([room.quiz.questions.length, room.quizButtonText]).toEqual([1, text])
    answers.exam = ok({ enable: true, question: [QUESTION] })
    room.quiz.press()
    await wait(0)
    expect([room.quiz.state, room.quizButtonText]).toEqual(['open', '提交'])
  })

  it.each([courseRoom, scienceRoom, legacyRoom])(
    'offers to learn again after full marks, once in each run of the video (%#)',
    async (rules) => {
      const { room, player, end } = await answer({ rules }, { right_num: 1, total_num: 1 })
      expect([player.isPlaying, room.offersReplay]).toEqual([true, true])
      room.playback.learnAgain()
      // Learning again withdraws the offer and seeks to the room's first second, which is 1 in the
      // course room and 0 in the legacy room. The next end brings the offer back.
      expect([player.position, room.offersReplay]).toEqual([rules.firstSecond, false])
      await wait(1000)
      end()
      expect(room.offersReplay).toBe(true)
      room.playback.learnAgain()
      expect(room.offersReplay).toBe(false)
    },
  )

  // After the timeout the course and the quiz are fetched to find out whether the answers arrived.
  // A received reward or a used-up attempt means that they did, so the quiz counts as marked. If
  // an attempt is left, the choices remain and the dialog asks for confirmation again.
  it.each([
    ['earned a reward', { is_receive: true }, false, 'marked', undefined, '查看奖励'],
    ['took the last attempt', {}, false, 'marked', undefined, '没有答题次数'],
    ['never arrived', {}, true, 'open', 'confirm', '提交'],
  ])('asks what became of answers whose reply was lost: they %s', async (_, record, enable, state, dialog, text) => {
    const afterwards = { submit: TIMEOUT, info: ok(record), exam: ok({ enable }) }
    const { room, answers } = await answer({}, null, afterwards)
    // The lost submission is not repeated by itself, since it may have reached the server.
    expect(sent('submit')).toHaveLength(1)
    expect([room.quiz.state, room.quiz.dialog, room.quizButtonText]).toEqual([state, dialog, text])
    expect(phone.toasts.at(-1)).toBe('接口超时')

    if (state !== 'open') return
    answers.submit = ok({ right_num: 1, total_num: 1 })
    await room.quiz.submit()
    expect(room.quiz.dialog).toBe('reward')
  })

  it.each([
    [{ right_num: 1, total_num: 1, no_red_packet_reason: '已领完' }, undefined, ['已领完']],
    [null, 'result', []],
  ])('shows no reward for %j', async (result, dialog, modals) => {
    const { room } = await answer({}, result)
    expect([room.quiz.dialog, modalTexts()]).toEqual([dialog, modals])
  })
})

describe('playback errors', () => {
  const failure = { type: 'error', detail: { errMsg: 'decode' } }

  it('are mailed from the third on, once a day', async () => {
    const { room } = await open()
    const counts = []
    // Each pause follows its error. The third error is mailed, the fourth falls on the same day
    // and is not; then a day passes, and the fifth is mailed at once without two more before it.
    for (const pause of [0, 0, 0, 86_400_000, 0]) {
      room.onError(failure)
      await wait(0)
      counts.push(sent('email').length)
      vi.setSystemTime(Date.now() + pause)
    }
    expect(counts).toEqual([0, 0, 1, 1, 2])
    expect(sent('email')[0]).toEqual({
      title: 'liveID：7 / 播放Url：v.mp4',
      subject: '视频播放出错-课',
      content: `{"model":"X1"}${'='.repeat(32)}${JSON.stringify(failure)}`,
    })
    expect(phone.modals).toEqual([])
  })

  it('count in the science room only when the video then stands still', async () => {
    const { room, player, watch } = await open({ rules: scienceRoom })
    room.onError(failure)
    await watch(4)
    player.pause()
    room.onError(failure)
    await wait(1000)
    room.onError(failure)
    // 2999 ms after the last error are 3999 ms after the one before it, and still nothing is
    // shown. The two are judged together, counted from the later one, and lead to one modal and
    // one mail.
    await wait(2999)
    expect(phone.modals).toEqual([])
    await wait(5000)
    expect([modalTexts(), sent('email').length]).toEqual([[`视频：${JSON.stringify(failure)}`], 1])
  })

  it('that end the playback let the user go on with another player', async () => {
    const { room, player, watch } = await open()
    await watch(10)
    // The player dies without a pause event, so the room has to find out by itself. About three
    // more seconds are counted until then, 13 in all, and the minute that follows adds nothing.
    player.isPlaying = false
    room.onError(failure)
    await wait(60_000)
    expect([room.video.isPlaying, room.video.watched]).toEqual([false, expect.closeTo(13, 0)])

    // A browser's failed player says that it plays when its own button is tapped.
    room.playback.onPlay()
    await wait(60_000)
    expect([room.video.hasFailed, room.video.watched]).toEqual([true, expect.closeTo(13, 0)])

    room.playback.play()
    await wait(1000)
    // The replacement is player 1, sought to second 11, where the first one stopped: it began at 1
    // and played for ten seconds.
    expect([room.video.player, player.seek.mock.lastCall, player.isPlaying]).toEqual([1, [11], true])
  })

  it('are noticed while the clock counts for a silent player, and lose nothing of its position', async () => {
    const { room, player } = await open()
    await wait(7000)
    room.onError(failure)
    await wait(3000)
    room.playback.play()
    await wait(1000)
    // Without a single time update the clock has moved the position from 1 to 6, and the new
    // player continues from there.
    expect([room.video.player, player.seek.mock.lastCall]).toEqual([1, [6]])
  })

  it('are forgotten if the video advances all the same', async () => {
    const { room, player, watch } = await open({ refuses: true })
    room.onError(failure)
    await wait(3000)
    // play() is refused in this scene, so the flag is set directly and the time updates alone tell
    // the room that the video runs.
    player.isPlaying = true
    await watch(2)
    expect([room.video.hasFailed, room.video.isPlaying]).toEqual([false, true])
  })

  it('during the rest reminder leave its button the way on', async () => {
    // One second short of the half hour at 1800, so the reminder has already paused the video when
    // the error comes. Ending the rest then has to start the replacement player.
    store(10, 1799)
    const { room, player, watch } = await open({ record: { enabled_afk_restriction: true } })
    await watch(4)
    room.onError(failure)
    await wait(3000)
    room.playback.endRest()
    await wait(1000)
    expect([room.video.player, player.isPlaying]).toEqual([1, true])
  })

  it('are noticed even if the room only resumes after them', async () => {
    const progress = deferred<Outcome>()
    const { room } = await open({ refuses: true, answers: { progress: progress.promise } })
    // The error comes while the server's progress is still awaited, before the room has resumed
    // anything.
    room.onError(failure)
    progress.resolve(ok({ progress: 9, watch_time: 9 }))
    await wait(3000)
    expect(room.video.hasFailed).toBe(true)
  })

  it('are each shown in the legacy room', async () => {
    const { room } = await open({ rules: legacyRoom })
    room.onError(failure)
    // Shown without any wait, and with the event's detail alone, where the science room prints the
    // whole event.
    expect(modalTexts()).toEqual(['视频：{"errMsg":"decode"}'])
  })
})

it('words the countdown and the length', () => {
  // Fractions are cut off, so 45.9 gives 45 seconds. Minutes are not turned into hours, and a
  // negative or invalid number counts as 0.
  expect([150, 120, 45.9, 5400, -1, NaN].map(formatCountdown)).toEqual([
    '2分钟30秒',
    '2分钟',
    '45秒',
    '90分钟',
    '0秒',
    '0秒',
  ])
  // 3725 = 3600 + 2 × 60 + 5. A length of 0 is treated as unknown, like a missing one.
  expect([3725, 120, 0, undefined].map(scienceLength)).toEqual(['1时2分5秒', '2分0秒', '--', '--'])
})
