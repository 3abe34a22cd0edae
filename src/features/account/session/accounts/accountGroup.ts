import type { SmsSignIn } from '@/api/types/auth'
import type { ApiResult, Id } from '@/api/types/common'
import type { UserRecord } from '@/api/types/user'
import { restoreImSession } from '@/common/imSession'
import { refreshUserInfoAfterAccountSwitch } from '@/common/pharmacyStorage'
import { apiRequest } from '@/common/request'
import { beginSession } from '@/common/session'
import { syncPushAccount } from '@/features/app/push/jpushClient'
import { emit } from '@/platform/events'
import { toast, toastSuccess } from '@/platform/feedback'
import { MINE_PATH, switchTab } from '@/platform/navigation'
import { withLoading } from '@/platform/withLoading'
import { useUserStore } from '@/store/user'
import { useWukongImStore } from '@/store/wukongIm'
import { ignore, sleep } from '@/utils/async'
import { ApiError, failureText } from '@/utils/failure'
import { createLogger } from '@/utils/logger'
import { asList } from '@/utils/loose'

type Verb = '切换' | '添加'

const TOAST_MS = 1500
const log = createLogger('accounts')

const closeIm = () => useWukongImStore().destroy().catch(ignore)
const inGroup = (phone_user_id?: Id) => ({ phone_user_id, group_id: useUserStore().group_id })

function recordOf({ data }: ApiResult<UserRecord>) {
  if (!data) throw new ApiError('', { technical: 'The answer holds no account' })
  return data
}

function reportFailure(verb: Verb | '删除', error: unknown) {
  log.error(`${verb}失败:`, error)
  toast(failureText(error, `${verb}失败，请重试`))
}

/**
 * Makes the account the signed-in one. Its bearer token is in place already, so there is no way back, and nothing may come
 * before: until then the app names the old account and acts as the new one.
 */
function takeOver(account: UserRecord, bind?: () => Promise<unknown>) {
  beginSession(account, { keep: ['group_id', 'service_login'] })
  syncPushAccount(account)
  return Promise.all([refreshUserInfoAfterAccountSwitch(), bind?.().then(ignore, (error: unknown) => error)])
}

async function continueAs(account: UserRecord, verb: Verb, bind?: () => Promise<unknown>) {
  const [refreshed, bindingFailure] = await withLoading(() => takeOver(account, bind), `${verb}中...`)
  if (bindingFailure) {
    // The account did not join the group, and the server shows a group only to its members.
    useUserStore().SET_GROUPID(null)
    reportFailure(verb, bindingFailure)
  } else if (refreshed) toastSuccess(`${verb}成功`, { mask: true })
  else toast(`${verb}成功，但用户信息刷新失败`)

  emit('loginUpdata')
  await sleep(TOAST_MS)
  await switchTab(MINE_PATH)
}

/** The accounts that the user can switch among. An account that is in no group yet gets a new one first. */
export async function fetchBoundAccounts() {
  const user = useUserStore()
  if (!user.group_id) {
    const { data } = await apiRequest('postBindAccount', { phone_user_id: user.userInfo?.phone_user_id })
    user.SET_GROUPID(data?.group_id ?? null)
  }
  return user.group_id ? asList((await apiRequest('getBindAccountList', { group_id: user.group_id })).data) : []
}

export async function switchAccount(phoneUserId: Id) {
  await closeIm()
  try {
    const answer = await withLoading(() => apiRequest('switchBindAccount', inGroup(phoneUserId)), '切换中...')
    await continueAs(recordOf(answer), '切换')
  } catch (error) {
    reportFailure('切换', error)
    void restoreImSession()
  }
}

export async function addAccount(form: SmsSignIn) {
  try {
    const account = recordOf(await withLoading(() => apiRequest('verifyCode', form), '处理中...'))
    await continueAs(account, '添加', () => apiRequest('postBindAccount', inGroup(account.phone_user_id)))
  } catch (error) {
    reportFailure('添加', error)
  }
}

/** Resolves with whether the account has left the group. */
export async function unbindAccount(phoneUserId: Id) {
  try {
    await withLoading(() => apiRequest('unBindAccount', inGroup(phoneUserId)), '删除绑定...')
    toastSuccess('删除成功', { mask: true })
    return true
  } catch (error) {
    reportFailure('删除', error)
    return false
  }
}
