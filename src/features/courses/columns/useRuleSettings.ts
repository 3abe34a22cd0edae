import { reactive, ref } from 'vue'
import { apiRequest } from '@/common/request'
import { useBusy } from '@/composables/useBusy'
import { confirm, toast, toastSuccess } from '@/platform/feedback'
import { withLoading } from '@/platform/withLoading'
import { failureText, ignoreApiError } from '@/utils/failure'
import { asNumber } from '@/utils/loose'
import { yuanToFen } from '@/utils/money'
import { rewardYuan } from '../rewards/rewardAmount'
import type { PeriodDetails } from './usePeriodDetails'

/** Typed yuan as whole fen, where an empty field is 0; undefined for anything that is no amount. */
export function typedFen(text: string) {
  const yuan = asNumber(text.trim() || 0, NaN)
  const fen = yuanToFen(yuan)
  return yuan >= 0 && Number.isSafeInteger(fen) ? fen : undefined
}

/** The dialog in which a period's dealer changes or deletes its red-packet rule. */
export function useRuleSettings(period: Pick<PeriodDetails, 'params' | 'rule'>) {
  const shown = ref(false)
  const text = ref('')
  const busy = useBusy()
  const storedFen = () => asNumber(period.rule.data?.red_packet_amount)

  async function open() {
    const { params } = period
    await period.rule.load()
    if (period.params !== params) return
    text.value = storedFen() ? rewardYuan(storedFen()) : ''
    shown.value = true
  }

  async function sendRule(rule: { enable: boolean; amount: number }, words: { done: string; failed: string }) {
    const manager_id = period.rule.data?.manager_id
    if (!manager_id || !period.params) return toast('缺少经销商信息')
    try {
      await apiRequest('changePeriodManagerRedPacket', { ...period.params, manager_id, ...rule })
    } catch (error) {
      ignoreApiError(error)
      return toast(failureText(error, words.failed))
    }
    await period.rule.load()
    shown.value = false
    toastSuccess(words.done)
  }

  const change = (...args: Parameters<typeof sendRule>) => withLoading(() => sendRule(...args))

  async function save() {
    const amount = typedFen(text.value)
    if (amount === undefined) return toast('请输入有效金额')
    await change({ enable: true, amount }, { done: '设置成功', failed: '设置失败' })
  }

  async function remove() {
    if (!(await confirm({ title: '提示', content: '确定删除红包规则？' }))) return
    await change({ enable: false, amount: storedFen() }, { done: '已删除', failed: '删除失败' })
  }

  return reactive({
    shown,
    text,
    open: () => busy.run(open),
    save: () => busy.run(save),
    remove: () => busy.run(remove),
  })
}
