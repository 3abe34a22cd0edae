/*
 * Builds the page's parts, wires them to each other and hands out the shared `page` object with
 * functions to start and to unload it. Room state, clock and event emitter are shared by most
 * parts. Since some parts need each other, the order of creation matters, and references to later
 * parts are wrapped in functions that run only after everything exists.
 */
import { createClock, type Clock } from '../../shared/clock'
import { createEmitter } from '../../shared/emitter'
import { toast } from '../../shared/feedback'
import { livePlayerNavigateTo } from '../bridge'
import { log } from '../log'
import { createPlayback } from '../playback/playback'
import { openStream } from '../playback/streamPlayers'
import { createRoomMachine } from '../room/machine'
import { createRoomState } from '../room/state'
import { createWatchGate } from '../watch/gate'
import { createLotteryGate } from '../watch/lotteryGate'
import { createWatchTime } from '../watch/watchTime'
import { readLivePlayerQuery } from './entry'
import type { RoomEvents } from './events'
import { listenToHost } from './hostLink'
import { createPermissions, leaveWithNotice, showViewerBlacklistedModal } from './operations'
import { createRoomServer } from './server'

/** What the modules and components of the page share. A module's context picks the members that it needs. */
export type LivePlayerPage = ReturnType<typeof createLivePlayerPage>['page']

/** Connects the parts of the frame. Nothing happens before `start`, so the modules can subscribe first. */
export function createLivePlayerPage(search: string) {
  const entry = readLivePlayerQuery(search)
  const room = createRoomState(entry)
  const permissions = createPermissions(entry, room)
  const server = createRoomServer(room)
  const clock = createClock()
  const events: RoomEvents = createEmitter((error, name) => log.warn(name, error))
  const video = document.createElement('video')

  const watchTime = createWatchTime({ entry, room, clock, server, video, onRefused: refuseViewer })
  const watchGate = createWatchGate(watchTime, clock)
  const playback = createPlayback({
    room,
    clock,
    video,
    watchTime,
    openStream,
    toast,
    // The machine takes `playback` and so is created after it. The arrow function looks `machine`
    // up only when called; passing its method directly would fail here.
    checkEnded: () => machine.checkEnded(),
  })
  const isHidden = () => document.hidden
  const machine = createRoomMachine({ room, clock, server, events, watchTime, playback, isHidden })
  const lotteryGate = createLotteryGate({ ...permissions, room, server, watchGate, navigate: livePlayerNavigateTo })
  const stopListening = listenToHost({ room, events, machine, playback, watchTime, watchGate })

  // As a function declaration it can be handed to the watch time above, but it must not be called
  // before `playback` has been created.
  function refuseViewer(reason: string): void {
    playback.stop()
    leaveWithNotice(reason)
  }

  events.on('viewerBlocked', showViewerBlacklistedModal)

  const page = {
    entry,
    room,
    events,
    /** Its timers end with the page. */
    clock: clock as Clock,
    playback,
    watchGate,
    lotteryGate,
    ...permissions,
    // A function rather than a value, so callers get the ids that the room holds at that moment.
    // The order pharmacy goes first.
    getPackageListPharmacyId: () => room.liveOrderPharmacyId || room.livePharmacyId,
    blacklistViewer: machine.blacklistViewer,
  }

  function start() {
    machine.start()
    // The `viewerBlocked` event stands for a block during the visit; this line covers a viewer who
    // is already blacklisted on arrival.
    if (room.viewerIsBlack) showViewerBlacklistedModal()
  }

  // Watch time is wound up while playback still exists. Clearing the clock comes last, so that
  // timers set by the earlier steps end as well.
  function unload() {
    watchTime.teardownAudienceWatchOnLeave({ resetStreamState: true })
    playback.dispose()
    stopListening()
    clock.clear()
  }

  return { page, start, unload }
}
