import { computed, reactive, ref, watch } from 'vue'
import { apiRequest, tryRequest } from '@/common/request'
import { isSignedIn } from '@/common/signIn'
import { useAppEvent } from '@/composables/useAppEvent'
import { useResource } from '@/composables/useResource'
import { toast } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { withLoading } from '@/platform/withLoading'
import { useUserStore } from '@/store/user'
import { ignoreApiError, isRefusal } from '@/utils/failure'
import { asText, firstText } from '@/utils/loose'
import { splitAddress } from '@/utils/url'
import { useRedPackets } from '../rewards/useRedPackets'
import { signUpForPeriod } from './signUpForPeriod'

type ScenePairs = Partial<Record<'period_id' | 'sharer_id' | 'live_id', string>>

async function signUpIfOpen({ period_id, sharer_id = '', live_id = '' }: ScenePairs, code_id: string) {
  if (!period_id) return
  const { data } = await apiRequest('getColumPerDetail', { id: period_id, sharer_id })
  const period = data?.live_column_period
  if (!period?.enroll_mode || period.has_enroll) return
  await apiRequest('getLiveRole', { sharer_id, live_id, code_id, period_id })
  await signUpForPeriod({ id: period_id, sharer_id, code_id })
  toast('报名成功')
}

/** The landing of a full-chain scene code: shows the course password, and signs the user up for the scene's period. */
export function useCoursePassword(scene: string, askSignIn: () => unknown) {
  const user = useUserStore()
  const hasWechat = computed(() => Boolean(user.userInfo?.wechat_user_id))
  const password = ref('')
  const packets = useRedPackets()
  /** Without an answer it can be tried again. A refusal has been explained. */
  const signUpFailed = ref(false)

  function showPassword() {
    password.value = firstText(user.userInfo?.wechat_user_id || '', storage.get('wechat_user_id'))
    if (password.value) void tryRequest('setLivepassword')
    if (hasWechat.value) void packets.list.reload()
  }

  async function enter() {
    if (!pairs.data) return
    if (!isSignedIn()) return askSignIn()
    showPassword()
    await signUp()
    // The password is the customer's id at WeChat, which a sign-in by phone number does not give.
    if (!password.value) askSignIn()
  }

  async function signUp() {
    const scenePairs = pairs.data ?? {}
    signUpFailed.value = false
    await withLoading(() => signUpIfOpen(scenePairs, scene)).catch((error: unknown) => {
      ignoreApiError(error)
      signUpFailed.value = !isRefusal(error)
    })
  }

  const pairs = useResource(async (): Promise<ScenePairs> => {
    // This scene code stands for a query without a path.
    return splitAddress(`?${asText((await apiRequest('QrCodeGet', { id: scene })).data)}`).query
  })
  watch(() => pairs.data, enter)
  useAppEvent('loginUpdata', enter)

  return reactive({ pairs, password, hasWechat, packets, signUpFailed, signUp })
}
