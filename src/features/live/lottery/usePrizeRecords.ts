import { ref } from 'vue'
import { apiRequest } from '@/common/request'
import { useBusy } from '@/composables/useBusy'
import { usePageTimer } from '@/composables/usePageTimer'
import { useResource } from '@/composables/useResource'
import { withdrawRedPacket } from '@/features/orders/withdrawal/withdrawRedPacket'
import { toast } from '@/platform/feedback'
import { failureText } from '@/utils/failure'
import { toPrizeRecords, type PrizeRecordRow } from './records'

/** How long the server takes to book a withdrawal, by outcome. Other outcomes change nothing and need no reload. */
const RELOAD_AFTER_MS: Partial<Record<string, number>> = { legacy: 1500, transferred: 2000, cancelled: 0, failed: 0 }

/** The prizes that a viewer has won in a live. After one is collected, the next must wait until the list has reloaded. */
export function usePrizeRecords(live_id: string) {
  const fetchPrizes = async () => toPrizeRecords((await apiRequest('getMarketingUserPrizes', { live_id })).data)
  const list = useResource(fetchPrizes, {
    immediate: false,
    onFailure: (error) => toast(failureText(error, '获取奖品记录失败')),
  })
  const runningKey = ref('')
  const busy = useBusy()
  const timers = usePageTimer()

  async function claim(id: string) {
    try {
      await apiRequest('postMarketingRecordClaim', { id })
    } catch (error) {
      return toast(failureText(error, '领取失败'))
    }
    toast('领取成功')
    await list.load()
  }

  async function withdraw(id: string) {
    const delay = RELOAD_AFTER_MS[(await withdrawRedPacket('marketing', id)).outcome]
    if (delay === undefined) return
    if (delay) await new Promise<void>((resolve) => timers.after(delay, resolve))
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
