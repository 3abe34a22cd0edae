export const LEAD_IN_PATH = '/pages/live/files/qhLiveRoom/certif'

/** For a lesson that an outside live platform hosts. */
export const UNSUPPORTED_LESSON = '暂不支持观看该课程'
