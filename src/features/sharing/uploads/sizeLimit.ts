/** The `sizeLimit` of a `PictureList` that takes evidence: for a complaint or an after-sale. */
export const EVIDENCE_SIZE_LIMIT = { bytes: 3 * 1024 * 1024, refusal: '图片大小不能大于3MB' }
