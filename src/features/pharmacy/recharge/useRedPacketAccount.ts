/*
 * Finds out whether the current user may recharge, and for which channel, then loads the balance
 * of that channel. `checkAccess` answers with either a channel or the refusal to show; `channel`
 * is derived from it, and `overview` reads `channel`. So `load` has to run the two requests one
 * after the other.
 */
import { computed, reactive } from 'vue'
import type { TeamKey } from '@/api/types/backOffice'
import { getCurrentPharmacyId } from '@/common/pharmacyStorage'
import { apiRequest } from '@/common/request'
import { usePageReturn } from '@/composables/usePageShow'
import { useResource } from '@/composables/useResource'
import { useUserStore } from '@/store/user'
import { asList, asNumber, sameId } from '@/utils/loose'

const PLATFORM = 'platform'

async function checkAccess(): Promise<{ channel?: TeamKey; refusal?: string }> {
  const { userInfo } = useUserStore()
  if (!sameId(userInfo?.parent_id, 0)) return { refusal: '只有一级营销经理角色才能充值' }

  const pharmacy_id = getCurrentPharmacyId()
  const search = userInfo?.phone ?? ''
  const { data } = await apiRequest('getPharmacyManager', { pharmacy_id, search, order_field: 'name', order_by: 'asc' })
  const [manager, ...others] = asList(data)
  // Exactly one match is accepted. With none or several there is no telling which manager's
  // account the money belongs to.
  if (!manager || others.length) return { refusal: '获取渠道ID出错' }
  if (manager.red_packet_mch_type !== PLATFORM) return { refusal: '不支持虚拟支付方式' }
  return manager.id ? { channel: { pharmacy_id, manager_id: manager.id } } : { refusal: '网络异常，请重新用手机号登录' }
}

export type RedPacketAccount = ReturnType<typeof useRedPacketAccount>

/** The manager's account, checked and loaded again whenever the user comes back, as from paying. */
export function useRedPacketAccount() {
  const access = useResource(checkAccess, { immediate: false })
  const channel = computed(() => access.data?.channel)

  const overview = useResource(
    async () => {
      // A refusal is an ordinary answer, not a failure, so `load` still gets here without a
      // channel.
      if (!channel.value) return undefined
      const { data } = await apiRequest('getAmountOverview', { ...channel.value, mch_type: PLATFORM })
      // The server counts in fen: 12345 becomes 123.45 yuan.
      return { balance: asNumber(data?.balance) / 100, awaiting: asNumber(data?.unconfirm_amount) / 100 }
    },
    { immediate: false },
  )

  async function load() {
    await access.load()
    if (!access.failed) await overview.load()
  }

  void load()
  usePageReturn(load)

  return reactive({ access, channel, overview, load })
}
