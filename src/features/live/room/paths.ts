/**
 * Page paths of the live player and the live pusher.
 */
export const LIVE_VIEWER_PATH = '/pages/live/files/livePlayer/indexHybrid'
export const LIVE_PUSHER_PATH = '/pages/live/files/livePusher/index'
