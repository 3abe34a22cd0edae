export { defaultLiveCoverUrl, defaultSharePicture, defaultWithdrawPicture } from './defaultPictures'
export { $mpShare, setMpShare, type MpShare } from './mpShare'
export { createSceneCode, fetchCodePicture, fetchShortLink, JUMPER_PAGE, PERMANENT } from './sceneCodes'
export { SHARE_INVITATION, shareLinkBySystemSheet, systemShareImage } from './systemShare'
