import type { ApiResult } from '@/api/types/common'
import type { UserRecord } from '@/api/types/user'
import { beginSession } from '@/common/session'
import { isSignedIn } from '@/common/signIn'
import { SCENE_KEYS } from '@/features/app/links/scenePlan'
import { askPushAfterLogin } from '@/features/app/push/jpushClient'
import { device } from '@/platform/device'
import { DeviceError } from '@/platform/device/DeviceError'
import { emit } from '@/platform/events'
import { alert, toast } from '@/platform/feedback'
import { withLoading } from '@/platform/withLoading'
import { ApiError } from '@/utils/failure'
import { createLogger } from '@/utils/logger'
import { asRecord, firstText } from '@/utils/loose'
import { addIdentity, userToExtend, type Identity } from './userRecords'

export const SIGN_IN_FAILED = '登录失败，请重试'

const log = createLogger('signIn')

/** The server's or the phone's own words. A request without an answer and a cancel have none fit for a user. */
export function reasonOf(error: unknown) {
  if (error instanceof DeviceError && error.cancelled) return ''
  return firstText(error instanceof ApiError ? error.msg : asRecord(error).message)
}

/** Runs a sign-in behind the loading overlay and says how it went. Gives the user, or nothing after a failure. */
export async function attemptSignIn(
  request: () => Promise<ApiResult<UserRecord>>,
  { loading = '', failure = SIGN_IN_FAILED } = {},
) {
  try {
    const { data } = await withLoading(request, loading)
    toast(data ? '登录成功' : failure, { mask: Boolean(data) })
    return data ?? undefined
  } catch (error) {
    toast(reasonOf(error) || failure)
    return undefined
  }
}

export function checkWechatInstalled() {
  const installed = device.wechat.isInstalled()
  if (!installed) void alert({ title: '提示', content: '您尚未安装微信' })
  return installed
}

/** A failure of push does not undo the session. */
export function offerPush(user: UserRecord) {
  try {
    askPushAfterLogin(user)
  } catch (error) {
    log.warn('推送未能开启', error)
  }
}

export function finishSheetLogin(answer: UserRecord, identity: Identity) {
  // Whoever is signed in adds an identity. After an expired session it may be somebody else.
  const binding = isSignedIn()
  const stored = userToExtend(answer, { binding })
  // The sheet stands on the page to which the link has led, and that page goes on with it.
  beginSession(stored ? addIdentity(stored, answer, identity) : answer, { binding, keep: SCENE_KEYS })
  if (!stored) offerPush(answer)
  emit('loginUpdata')
}
