/*
 * Takes an amount through payment by WeChat or Alipay. `open` lets `isOpen` become true only for
 * an amount in range and a known channel. Each method then places an order with the server and
 * takes one field from the answer: a `url` to keep in `link`, or a `pre_pay_tn` to open at once.
 * Both run through the same `busy`.
 */
import { reactive, ref } from 'vue'
import type { RedPacketRechargeRequest } from '@/api/types/backOffice'
import { apiRequest } from '@/common/request'
import { useBusy } from '@/composables/useBusy'
import { explainRefusedPayment, REFUSED } from '@/features/orders/payment/refusal'
import { device } from '@/platform/device'
import { toast } from '@/platform/feedback'
import { isHarmonyOS } from '@/platform/system'
import { whileHere } from '@/platform/whileHere'
import { withLoading } from '@/platform/withLoading'
import { yuanToFen, type Yuan } from '@/utils/money'
import { required } from '../forms/required'
import { isRechargeable } from './amounts'
import type { RedPacketAccount } from './useRedPacketAccount'

/** Alipay opens this only to bring the app back to the front; it leads nowhere. */
const ALIPAY_RETURN_LINK = 'cjapp://pages/redpacketRecharge/index'

type Method = Pick<RedPacketRechargeRequest, 'pay_method' | 'return_schema'>

export function useRechargePayment(account: RedPacketAccount, amount: () => Yuan) {
  const isOpen = ref(false)
  /** The WeChat pay link, while its code shows. */
  const link = ref('')
  const busy = useBusy()

  function open() {
    if (!isRechargeable(amount())) return toast('金额需大于等于100元且小于等于20000元')
    // The channel is missing both while access is still loading and after a refusal, so the
    // loading flag picks the message.
    if (!account.channel) return toast(account.access.loading ? '加载中，请稍候' : '获取渠道ID出错')
    isOpen.value = true
  }

  async function order(method: Method) {
    const request = {
      ...required(account.channel),
      ...method,
      amount: yuanToFen(amount()),
      noMessageFor: [REFUSED],
    }
    const ask = () => apiRequest('rechargePacketMch', request).catch(explainRefusedPayment)
    // Without an answer or its data this gives an empty object. The callers then find no `url` or
    // `pre_pay_tn` and stop, leaving `isOpen` true.
    return (await whileHere(withLoading(ask)))?.data ?? {}
  }

  async function byWechat() {
    const { url } = await order({ pay_method: 'yop_wechat_link' })
    if (!url) return
    isOpen.value = false
    link.value = url
  }

  async function byAlipay() {
    // Checked before the order is placed, so that HarmonyOS users leave no Alipay order behind.
    if (isHarmonyOS()) return toast('鸿蒙系统暂不支持支付宝充值，请使用微信支付')
    const { pre_pay_tn } = await order({ pay_method: 'yop_alipay_tutelage', return_schema: ALIPAY_RETURN_LINK })
    if (!pre_pay_tn) return
    isOpen.value = false
    await device.runtime.openLink(pre_pay_tn).catch(() => toast('打开支付宝小程序失败'))
  }

  return reactive({ isOpen, link, open, payByWechat: () => busy.run(byWechat), payByAlipay: () => busy.run(byAlipay) })
}
