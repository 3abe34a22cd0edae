/*
 * Connects the host to the page: hooks that the host calls become events or calls on the machine,
 * playback and watch time, and chat batches become room events. Where a hook changes the watch
 * time, the watch gate is told afterwards, so that it works from the new state.
 */
import { exposeLiveHooks, onLiveChatBatch } from '../bridge'
import type { Playback } from '../playback/playback'
import type { RoomMachine } from '../room/machine'
import type { RoomState } from '../room/state'
import type { WatchGate } from '../watch/gate'
import type { WatchTime } from '../watch/watchTime'
import type { RoomEvents } from './events'

interface HostLinkParts {
  room: RoomState
  events: RoomEvents
  machine: RoomMachine
  playback: Pick<Playback, 'setCalling'>
  watchTime: WatchTime
  watchGate: WatchGate
}

/** Turns the host's calls into the page's own. Returns the function that stops hearing chat batches. */
export function listenToHost({ room, events, machine, playback, watchTime, watchGate }: HostLinkParts) {
  // Ids of rows already emitted as `chatRow`, kept for as long as this listener lives.
  const handedOn = new Set<string>()

  function pull(event: 'pullOnScreenQuote' | 'pullOngoingActivities' | 'pullPinComment') {
    // Ignored while the room is not on air. An empty source also gets the default label.
    return (source?: string) => room.isOnAir && events.emit(event, source || 'webview-ready')
  }

  exposeLiveHooks({
    __livePlayerRejoined: () => events.emit('rejoined'),
    __livePlayerDraftOpenLivePoll: machine.onHostReady,
    __livePlayerPullOnScreenQuote: pull('pullOnScreenQuote'),
    __livePlayerPullLotteryOngoing: pull('pullOngoingActivities'),
    __livePlayerPullPinComment: pull('pullPinComment'),

    __livePlayerSyncWatchTime(totalSeconds) {
      watchTime.syncWithHost(totalSeconds)
      watchGate.refresh()
    },
    __livePlayerTeardownWatch(forceReport) {
      // Only an explicit `false` turns the forced report off; a call without an argument forces
      // it.
      watchTime.teardownAudienceWatchOnLeave({ forceReport: forceReport !== false })
      watchGate.suspend()
    },
    __livePlayerResumeWatch() {
      watchTime.resume()
      watchGate.syncWatchUiTickForPopups()
    },

    __livePlayerSetCalling: playback.setCalling,
  })

  return onLiveChatBatch((rows, replace) => {
    // Listeners of the batch get all its rows, repeated ones included, before the new rows go out
    // singly.
    events.emit('chatBatch', rows, replace)
    // Every join brings the history again.
    for (const row of rows.filter(({ id }) => !handedOn.has(id))) {
      handedOn.add(row.id)
      events.emit('chatRow', row, replace)
    }
  })
}
