// Bitmaps, because WeChat and the phones' canvases take no SVG.
export const defaultSharePicture = '/static/images/share-default.jpg'
export const defaultLiveCoverUrl = '/static/images/share-live.jpg'
export const defaultWithdrawPicture = '/static/images/share-red-packet.jpg'
