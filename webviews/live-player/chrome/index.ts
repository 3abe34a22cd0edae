/*
 * Creates the likes and the pinned comment for one page and connects them to what drives them: the
 * room's state, chat events, the hooks offered to the host and the visibility of the document. It
 * has to run inside a Vue scope, whose end removes the document listener.
 */
import { onScopeDispose, watch } from 'vue'
import { exposeLiveHooks } from '../bridge'
import type { LivePlayerPage } from '../page/createLivePlayerPage'
import { createLikes } from './likes'
import { createPin } from './pin'

const FIRST_PIN_FETCH_MS = 200

/** The state behind the bars over the video: the pinned comment and the likes. */
export function initLiveUiMp(page: LivePlayerPage) {
  const { room, events, clock } = page
  const pin = createPin(page)
  const likes = createLikes(page)

  function refresh() {
    // Safe to repeat on a change of room: a start first stops the running poll, and without a live
    // or playback it leaves it stopped.
    likes.startLikeCountPoll()
    if (room.livePlaybackActivated) clock.after(FIRST_PIN_FETCH_MS, pin.fetchPinComment)
  }
  // `immediate` covers a room that is already playing when this is set up, for which no change
  // would follow.
  watch([() => room.liveId, () => room.livePlaybackActivated], refresh, { immediate: true })

  events.on('chatRow', pin.handleImRow)
  events.on('pullPinComment', pin.fetchPinComment)
  exposeLiveHooks({
    'liveUiMp.startLikeCountPoll': likes.startLikeCountPoll,
    'liveUiMp.stopLikeCountPoll': likes.stopLikeCountPoll,
  })

  // A hidden page does not poll; on its return the count is fetched at once and not after a full
  // interval.
  const followVisibility = () => (document.hidden ? likes.stopLikeCountPoll() : likes.startLikeCountPoll())
  document.addEventListener('visibilitychange', followVisibility)
  onScopeDispose(() => document.removeEventListener('visibilitychange', followVisibility))

  return { pin, likes }
}
