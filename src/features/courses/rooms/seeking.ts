import type { Video } from './video'

const BEGINNING_SECONDS = 3
const REPEAT_EVERY_UPDATES = 4
/** A video that still comes from its beginning after so many time updates cannot be sought. */
const LOST_UPDATES = 8

/** Sends the player to a position. An iPhone forgets that before its first play, and starts from the beginning. */
export function createSeeking(video: Video) {
  /** Where the player has been sent, until a time update comes from there. */
  let sought = { goal: 0, lostUpdates: 0 }

  return {
    seekTo(position: number) {
      // Android takes whole seconds only.
      sought = { goal: Math.floor(position), lostUpdates: 0 }
      video.seek(sought.goal)
    },

    /** Whether a time update comes from before the seek, which is then repeated. */
    isLost(position: number) {
      const { goal, lostUpdates } = sought
      const isLost = goal > BEGINNING_SECONDS && position < BEGINNING_SECONDS && lostUpdates < LOST_UPDATES
      if (!isLost) sought.goal = 0
      else if (sought.lostUpdates++ % REPEAT_EVERY_UPDATES === 0) video.seek(goal)
      return isLost
    },

    goal: () => sought.goal,
    giveUp: () => void (sought.goal = 0),
  }
}
