import { computed, reactive, ref, watch } from 'vue'
import type { TeamKey } from '@/api/types/backOffice'
import { tryRequest } from '@/common/request'
import { useLatest } from '@/composables/useLatest'
import { usePageTimer } from '@/composables/usePageTimer'
import { asNumber } from '@/utils/loose'
import { formatYuanAmount, yuanToFen } from '@/utils/money'
import { cleanAmountText, OTHER_AMOUNT } from './amounts'

const TYPING_PAUSE_MS = 300
const NO_FEE = { arrival: '0.00', percent: '0.00' }

/** The amount with its fee and arrival, which are 0 until the server has answered for this very amount. */
export function useRechargeAmount(channel: () => TeamKey | undefined) {
  /** One of `PRESETS`, once chosen. */
  const preset = ref('')
  const text = ref('')
  const fee = ref(NO_FEE)
  const latest = useLatest()
  const timers = usePageTimer()

  const yuan = computed(() =>
    asNumber(preset.value === OTHER_AMOUNT ? cleanAmountText(text.value) : preset.value.slice(1)),
  )

  async function preview() {
    const account = channel()
    if (!account || !yuan.value) return
    const isLatest = latest.begin()
    const answer = await tryRequest('getRedPacketMchData', {
      ...account,
      amount: yuanToFen(yuan.value),
      noMessage: true,
    })
    if (!answer?.data || !isLatest()) return
    const { amount, handling_fee_percentage } = answer.data
    fee.value = {
      arrival: formatYuanAmount(asNumber(amount) / 100),
      percent: formatYuanAmount(handling_fee_percentage),
    }
  }

  function restart() {
    latest.cancel()
    timers.clear()
    fee.value = NO_FEE
    if (preset.value === OTHER_AMOUNT) timers.after(TYPING_PAUSE_MS, preview)
    else void preview()
  }

  function choose(chosen: string) {
    // A second tap asks again for a fee that failed to load.
    if (chosen === preset.value) restart()
    preset.value = chosen
    text.value = ''
  }

  watch([yuan, () => channel()?.manager_id], restart)
  // Clean the text after the render. Before it, the field would see an unchanged value and keep what was typed.
  watch(text, () => (text.value = cleanAmountText(text.value)), { flush: 'post' })

  return reactive({ preset, text, yuan, fee, choose })
}
