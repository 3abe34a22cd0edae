import { alert } from '@/platform/feedback'
import { ApiError } from '@/utils/failure'

const MAY_BE_REDEEMED = {
  title: '可能已经核销',
  content: '没有收到服务器的答复，请再核销一次。如果提示已核销或已使用，说明刚才已核销成功。',
}

/** For the `.catch` of a request that redeems a code. The server refuses the next try if the first has gone through. */
export function explainSilence(error: unknown): never {
  if (error instanceof ApiError && error.unanswered) void alert(MAY_BE_REDEEMED)
  throw error
}
