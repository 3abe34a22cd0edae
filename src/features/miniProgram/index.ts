export { default as LivePoster } from './components/LivePoster.vue'
export { getLiveStreamingAppInfo, getWithdrawOrgInfo, headersFor } from './ids'
export { launchLiveStreamingMiniProgram } from './launch'
export type { LivePosterOptions } from './liveMpQrPosterShare'
export {
  getLiveStreamingMiniProgramQrCode,
  liveShareMenuItems,
  shareLiveStreamingMiniProgram,
  type LiveShare,
} from './liveStreamingMpShare'
export { buildMallOrderPayPath, buildMpLivePlayerPath, fallbackWebUrl } from './paths'
export { openWithdrawMiniProgram, shareWithdrawMiniProgram } from './toWxMiniProgram'
