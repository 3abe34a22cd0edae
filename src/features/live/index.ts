export { shareLiveAppLink } from './appLinkShare'
export { LIVE_PUSHER_PATH, LIVE_VIEWER_PATH } from './paths'
export { createRoomChannel } from './roomChannel'
export { getUserPhone, getUserUnionId, isAdminRole, isViewerLiveManager } from './viewer'
