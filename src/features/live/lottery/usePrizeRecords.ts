import { ref } from 'vue'
import { apiRequest } from '@/common/request'
import { useBusy } from '@/composables/useBusy'
import { useResource } from '@/composables/useResource'
import { useWithdrawal } from '@/features/orders/withdrawal/useWithdrawal'
import { toast } from '@/platform/feedback'
import { failureText } from '@/utils/failure'
import { toPrizeRecords, type PrizeRecordRow } from './records'

/** The prizes that a viewer has won in a live. After one is collected, the next must wait until the list has reloaded. */
export function usePrizeRecords(live_id: string) {
  const fetchPrizes = async () => toPrizeRecords((await apiRequest('getMarketingUserPrizes', { live_id })).data)
  const list = useResource(fetchPrizes, {
    immediate: false,
    onFailure: (error) => toast(failureText(error, '获取奖品记录失败')),
  })
  const runningKey = ref('')
  const busy = useBusy()
  const { withdraw } = useWithdrawal('marketing', { reload: list.load })

  async function claim(id: string) {
    try {
      await apiRequest('postMarketingRecordClaim', { id })
    } catch (error) {
      return toast(failureText(error, '领取失败'))
    }
    toast('领取成功')
    await list.load()
  }

  const collect = (row: PrizeRecordRow) =>
    busy.run(async () => {
      if (row.claimed) return
      runningKey.value = row.rowKey
      await (row.actionType === 'withdraw' ? withdraw : claim)(row.actionKey)
      runningKey.value = ''
    })

  return { list, runningKey, collect }
}
