export { appLandingLink, appMarketLink, fetchDomain } from './appLinks'
export { defaultLiveCoverUrl, defaultSharePicture, defaultWithdrawPicture } from './defaultPictures'
export { $mpShare, setMpShare, type MpShare } from './mpShare'
export { createSceneCode, fetchCodePicture, fetchShortLink, JUMPER_PAGE, PERMANENT } from './sceneCodes'
export {
  SHARE_INVITATION,
  shareLinkBySystemSheet,
  shareLinkOrCopy,
  systemShareImage,
  type ShareChannel,
} from './systemShare'
export { default as QrCode } from './components/QrCode.vue'
export { default as QrModal } from './components/QrModal.vue'
export { default as CropCanvas } from './components/CropCanvas.vue'
export { default as ShareChannelSheet } from './components/ShareChannelSheet.vue'
export { default as ShareTools } from './components/ShareTools.vue'
export { cropImg } from './poster/cropImg'
export { COVER_SIZE, type Poster, type PosterData } from './poster/description'
