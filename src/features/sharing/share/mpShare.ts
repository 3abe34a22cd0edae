import { getAppDisplayName } from '@/common/editions'

/** The mini-program card of the current page. */
export interface MpShare {
  title: string
  desc: string
  path?: string
  imageUrl?: string
}

const blank = (): MpShare => ({ title: getAppDisplayName(), desc: '', path: undefined, imageUrl: undefined })

export const $mpShare = blank()

/** Replaces the whole record. Any page's load or unload resets it, so set it just before opening the share sheet. */
export const setMpShare = (share: Partial<MpShare> = {}) => void Object.assign($mpShare, blank(), share)

/** Keeps one page's card from being shared by another. */
export const shareMixin = {
  onLoad: () => setMpShare(),
  onUnload: () => setMpShare(),
  onShareAppMessage: () => $mpShare,
  onShareTimeline: () => $mpShare,
}
