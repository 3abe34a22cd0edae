import type { LiveRoomInfo } from '@/api/types/live'
import type { LiveChatRow } from '@/api/types/liveChat'
import type { Clock } from '../../shared/clock'
import { log } from '../log'
import type { RoomEvents } from '../page/events'
import type { RoomServer } from '../page/server'
import type { Playback } from '../playback/playback'
import type { WatchTime } from '../watch/watchTime'
import { createOpenLiveConnect } from './openLiveConnect'
import { isEndedLikeStatus, normalizeStatus } from './record'
import { adoptRecord, type RoomState } from './state'

/** A little under a day, after which the server renews the stream address. */
const ROOM_REFRESH_MS = 86_000_000
const BOOTSTRAP_DELAY_MS = 150

interface MachineParts {
  room: RoomState
  clock: Clock
  events: RoomEvents
  server: Pick<RoomServer, 'isReachable' | 'fetchRoom'>
  playback: Pick<Playback, 'reattachLiveStream' | 'stopWaitingBindLivePoll' | 'stop'>
  watchTime: Pick<WatchTime, 'bootstrapWatchProgressOnEnter' | 'discardWaitingTime'>
  isHidden(): boolean
}

interface ReadOptions {
  accept?(record: LiveRoomInfo): boolean
  /** A changed stream address replaces the one that plays. */
  reattach?: boolean
}

export type RoomMachine = ReturnType<typeof createRoomMachine>

/** Keeps the room's state in step with the server, and moves the page from phase to phase. */
export function createRoomMachine({ room, clock, events, server, playback, watchTime, isHidden }: MachineParts) {
  const connect = createOpenLiveConnect({ room, clock, attempt: attemptOpenLive })
  let isHostReady = false
  let draftBootstrapPending = false
  let stallTipShown = false
  let lastSentRead = 0
  let lastAppliedRead = 0
  let hasHistory = false
  /** Anyone can send the notice of an opening, so its line waits for the opening itself. */
  let openingNotice: LiveChatRow | undefined

  const canReadRoom = () => room.bind_liveId !== '' && server.isReachable()
  const warnAs = (label: string) => (error: unknown) => log.warn(`${label} getBindLiveInfo`, error)

  function showLiveEndedTipModal() {
    room.liveEndedTipVisible = true
  }

  /** Tells whether the answer was applied. One that a later request has overtaken is not. */
  async function readRoom({ accept = () => true, reattach = false }: ReadOptions = {}) {
    if (!canReadRoom()) return false
    const read = ++lastSentRead
    const record = await server.fetchRoom()
    // The server may answer in another order. But a live begins only once, so an answer that brings it is never too old.
    const hasBegun = room.sessionStatus === 'draft' && normalizeStatus(record.status) === 'live'
    // An answer without data would otherwise turn a running room into a nameless draft.
    if ((read < lastAppliedRead && !hasBegun) || Object.keys(record).length === 0 || !accept(record)) return false
    lastAppliedRead = Math.max(read, lastAppliedRead)
    syncLiveDetailToUI(record, reattach)
    return true
  }

  function syncLiveDetailToUI(record: LiveRoomInfo, reattach: boolean) {
    const formerUrl = room.liveStreamUrl
    adoptRecord(room, record)
    connect.startDraftScheduleWatch()

    const isRenewed = room.phase === 'playing' && room.isLiveSession && room.liveStreamUrl !== formerUrl
    if (reattach && isRenewed) playback.reattachLiveStream()

    events.emit('liveDetailSynced', room.sessionStatus)
    if (!room.isLiveSession) return
    events.emit('pullPinComment', 'detail-sync')
    if (room.livePlaybackActivated) watchTime.bootstrapWatchProgressOnEnter()
    else if (room.isLiveStreamReady) activateLivePlaybackMode()
  }

  function activateLivePlaybackMode() {
    room.livePlaybackActivated = true
    room.isLive = true
    connect.stop()
    watchTime.discardWaitingTime()
    if (openingNotice) events.emit('chatBatch', [{ ...openingNotice, skipChatListRow: false }], false)
    bootstrapLiveRoomOnEnter()
    playback.reattachLiveStream()
  }

  async function attemptOpenLive() {
    // Nobody wants a live to begin in their pocket.
    if (isHidden()) return false
    const hasEnded = (await readRoom()) && isEndedLikeStatus(room.sessionStatus)
    // The ended cover says it already, and the dialog's only button would lead the viewer out.
    if (hasEnded && room.phase !== 'ended') showLiveEndedTipModal()
    return hasEnded || room.isLiveStreamReady || !canReadRoom()
  }

  function pullRoomContent(source: string) {
    events.emit('pullOnScreenQuote', source)
    events.emit('pullOngoingActivities', source)
    events.emit('pullPinComment', source)
  }

  function bootstrapLiveRoomOnEnter() {
    watchTime.bootstrapWatchProgressOnEnter()
    events.emit('liveRoomEntered')
    clock.after(BOOTSTRAP_DELAY_MS, async () => {
      pullRoomContent('bootstrap-deferred')
      if (!canReadRoom()) return
      try {
        await readRoom()
        pullRoomContent('bootstrap-after-getBindLiveInfo')
      } catch (error) {
        warnAs('bootstrap')(error)
        pullRoomContent('bootstrap-after-getBindLiveInfo-fail')
      }
    })
  }

  /** Runs once for a waiting page: at its start or at the host's load report, whichever comes second. */
  function bootstrapDraftRoomOnEnter() {
    if (isHostReady && draftBootstrapPending) {
      draftBootstrapPending = false
      readRoom().catch(warnAs('draft'))
    }
    connect.startDraftScheduleWatch()
  }

  function beginLiveStreamAttach() {
    playback.reattachLiveStream()
    events.emit('pullOnScreenQuote', 'beginLiveStreamAttach')
  }

  function handleImRow(row: LiveChatRow, replace: boolean) {
    if (row.liveEndedTip && !replace) {
      events.emit('liveClosed')
      showLiveEndedTipModal()
    }
    if (row.liveOpenedByOtherTip) {
      openingNotice = row
      connect.start()
    }
  }

  function askWhetherBegun() {
    if (room.phase === 'waiting') connect.start(1)
  }

  function catchUp() {
    askWhetherBegun()
    if (room.phase !== 'waiting' && room.isOnAir) pullRoomContent('rejoined')
  }

  /** The live may have begun before the viewer was in the channel, and its notice have left the short history since. */
  function askAfterFirstHistory(_: LiveChatRow[], isHistory: boolean) {
    if (isHistory && !hasHistory) askWhetherBegun()
    hasHistory ||= isHistory
  }

  events.on('chatBatch', askAfterFirstHistory)
  events.on('chatRow', handleImRow)
  events.on('rejoined', catchUp)

  return {
    start() {
      if (room.isOnAir) bootstrapLiveRoomOnEnter()
      clock.every(ROOM_REFRESH_MS, () => readRoom({ reattach: true }).catch(warnAs('refresh')))

      draftBootstrapPending = room.phase === 'waiting'
      if (room.phase === 'waiting') bootstrapDraftRoomOnEnter()
      if (room.phase === 'playing') beginLiveStreamAttach()
    },

    onHostReady() {
      isHostReady = true
      bootstrapDraftRoomOnEnter()
    },

    /** For a stream that stalls or fails: the live may have ended without a notice. */
    async checkEnded() {
      const accept = (record: LiveRoomInfo) => isEndedLikeStatus(normalizeStatus(record.status))
      const hasEnded = (await readRoom({ accept }).catch(warnAs('waiting-sustain'))) ?? false
      if (!hasEnded) return false
      playback.stopWaitingBindLivePoll()
      if (!stallTipShown) showLiveEndedTipModal()
      return (stallTipShown = true)
    },

    /** Ends the viewer's visit for good: no record brings the stream back. */
    blacklistViewer() {
      if (room.viewerIsBlack) return
      room.viewerIsBlack = true
      room.liveStreamUrl = ''
      playback.stop()
      events.emit('viewerBlocked')
    },
  }
}
