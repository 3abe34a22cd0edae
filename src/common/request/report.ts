/*
 * Turns a refused answer into the error that the caller throws, and into a message for the user.
 * The message is handed over as a function, because the `tell` passed in may drop it or keep it
 * for later.
 */
import { alert, toast, toastError } from '@/platform/feedback'
import { isUserHeld } from '@/platform/leadAway'
import { HOME_PATH, switchTab } from '@/platform/navigation'
import { ApiError } from '@/utils/failure'
import { toApiError, type Answer } from './answer'
import { askToAuthorizeWechat, askToBindPhone } from './bindPrompts'
import { sessionHooks } from './hooks'

const WRONG_PHONE = '登录号码与登记号码不一致'
const LONGEST_TOAST = 10

/**
 * A message of 11 characters or more opens an alert, and an empty one gets the general text.
 */
const tell = (msg: string) => (msg.length > LONGEST_TOAST ? alert({ content: msg }) : toast(msg || '服务器异常'))

export const signedOutError = () => new ApiError('请先登录')

export function refuseSignedOut() {
  sessionHooks.forceLogout?.()
  return signedOutError()
}

/** Has the user told about a refused call, and returns the error to reject it with. */
export function reportFailure(answer: Answer, tell: (code: number, show: () => unknown) => void): ApiError {
  // The sign-out hook runs even when `tell` keeps the message silent.
  if (answer.status === 401) {
    if (isUserHeld()) tell(401, () => toast('登录已过期，请结束后重新登录'))
    return refuseSignedOut()
  }
  if (answer.status === 400 && answer.code === 400222) {
    tell(answer.code, () => alert({ title: '提示', content: WRONG_PHONE }))
    return toApiError({ ...answer, msg: answer.msg || WRONG_PHONE })
  }
  tell(answer.code, () => void show(answer))
  return toApiError(answer)
}

/**
 * Order matters: a 404 is told as missing data whatever its code, while 40005 and 40004 open their
 * prompts under any other status.
 */
function show({ status, code, msg }: Answer) {
  if (status === 404) return toastError(msg || '数据不存在')
  if (status === 400 && code === 400000) return alert({ content: `请求参数错误:${msg}` })
  if (code === 40005) return askToAuthorizeWechat()
  if (code === 40004) return askToBindPhone()
  if (status === 403 && code === 403001)
    return alert({ content: msg || '您不是被分享人' }).then(() => isUserHeld() || switchTab(HOME_PATH))
  if (status === 502) return toast('服务端维护中')
  return tell(msg)
}
