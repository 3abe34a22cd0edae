export { hasHost } from '../../shared/bridge'
export { exposeLiveHooks, onLiveChatBatch, postMessageToLiveShell } from './host'
export { livePlayerNavigateBack, livePlayerNavigateTo } from './navigation'
export { liveAppRequest, liveAppStorage, livePlayerRedPacketWithdraw, liveWukongRequest } from './requests'
