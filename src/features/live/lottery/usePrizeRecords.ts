import { ref } from 'vue'
import { takeStep } from '@/common/request'
import { useBusy } from '@/composables/useBusy'
import { useResource } from '@/composables/useResource'
import { useWithdrawal } from '@/features/orders/withdrawal/useWithdrawal'
import { toast } from '@/platform/feedback'
import { failureText } from '@/utils/failure'
import { fetchPrizes } from './prizeRequests'
import type { PrizeRecordRow } from './records'

/** The prizes that a viewer has won in a live. After one is collected, the next must wait until the list has reloaded. */
export function usePrizeRecords(live_id: string) {
  const list = useResource(() => fetchPrizes(live_id), {
    immediate: false,
    onFailure: (error) => toast(failureText(error, '获取奖品记录失败')),
  })
  const runningKey = ref('')
  const busy = useBusy()
  const { withdraw } = useWithdrawal('marketing', { reload: list.load })

  async function claim(id: string) {
    // The prizes of one lottery share its id, so their number tells whether another has been handed out.
    const countClaimed = (prizes: PrizeRecordRow[] = []) =>
      prizes.filter(({ actionKey, actionType }) => actionKey === id && actionType === 'none').length
    const before = countClaimed(list.data)
    try {
      await takeStep(
        'postMarketingRecordClaim',
        { id },
        async () => countClaimed(await fetchPrizes(live_id, true)) > before,
      )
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
