import { reactive, ref, shallowRef } from 'vue'
import type { PeriodParams, PeriodRedPacketRule } from '@/api/types/course'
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
export function useRuleSettings(period: Pick<PeriodDetails, 'params' | 'name' | 'rule'>) {
  /** What the open dialog is about. The page beneath may load again meanwhile, and then shows another period. */
  const edited = shallowRef<{ params: PeriodParams; name?: string; rule: PeriodRedPacketRule }>()
  const text = ref('')
  const busy = useBusy()

  async function open() {
    const { params, name } = period
    await period.rule.load()
    const rule = period.rule.data
    if (!params || !rule || period.params !== params) return
    const fen = asNumber(rule.red_packet_amount)
    text.value = fen ? rewardYuan(fen) : ''
    edited.value = { params, name, rule }
  }

  const close = () => void (edited.value = undefined)

  async function sendRule(change: { enable: boolean; amount: number }, words: { done: string; failed: string }) {
    const { params, rule } = edited.value ?? {}
    if (!params || !rule?.manager_id) return toast('缺少经销商信息')
    let problem = ''
    try {
      await apiRequest('changePeriodManagerRedPacket', { ...params, manager_id: rule.manager_id, ...change })
    } catch (error) {
      ignoreApiError(error)
      problem = failureText(error, words.failed)
    }
    // Also after a failure: the server may have acted although no answer came.
    await period.rule.load()
    if (problem) return toast(problem)
    close()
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
    const amount = asNumber(edited.value?.rule.red_packet_amount)
    await change({ enable: false, amount }, { done: '已删除', failed: '删除失败' })
  }

  return reactive({
    edited,
    text,
    open: () => busy.run(open),
    close,
    save: () => busy.run(save),
    remove: () => busy.run(remove),
  })
}
