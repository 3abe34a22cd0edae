import { reactive, ref } from 'vue'
import type { WriteOffCode, WriteOffKind, WriteOffPreview } from '@/api/types/coupon'
import { apiRequest, tryRequest } from '@/common/request'
import { useBusy } from '@/composables/useBusy'
import { device } from '@/platform/device'
import type { DeviceError } from '@/platform/device/DeviceError'
import { chooseAction, toast, toastSuccess } from '@/platform/feedback'
import { withLoading } from '@/platform/withLoading'
import { explainSilence } from './explainSilence'
import { readWriteOffCode } from './writeOffCode'

const KINDS = new Map<string, WriteOffKind>([
  ['核销优惠券', 'coupon'],
  ['核销自提码（扫码）', 'pickup'],
])

/** The code and its preview are kept together, so that what is redeemed is what was shown. */
type ScannedCode = WriteOffCode & { preview: WriteOffPreview }

/** The scanned code of this kind; without one, the user has been told whatever there is to tell. */
async function scanCode(kind: WriteOffKind) {
  const text = await device.scanner.scanQrCode().catch((error: DeviceError) => {
    if (!error.cancelled) toast('扫码失败')
  })
  if (text === undefined) return undefined

  const scanned = readWriteOffCode(text)
  if (scanned?.type === kind) return scanned.code
  if (!scanned) toast('无效的核销码')
  else if (scanned.type === 'coupon' || scanned.type === 'pickup') toast('核销类型错误')
  return undefined
}

const redeem = ({ type, code }: ScannedCode): Promise<unknown> =>
  type === 'coupon'
    ? apiRequest('verifyMallMarketingCoupon', { user_coupon_id: Number(code) })
    : apiRequest('verifyMallPickup', { pickup_scan_code: code })

/** Staff scan a customer's code, look at what it stands for, and redeem it. */
export function useWriteOff(onVerified: (kind: WriteOffKind) => void) {
  const pending = ref<ScannedCode>()
  const busy = useBusy()

  async function scan() {
    const type = KINDS.get((await chooseAction([...KINDS.keys()])) ?? '')
    const code = type && (await scanCode(type))
    if (!type || !code) return

    const answer = await withLoading(() => tryRequest('getCodePickupPreview', { type, code }))
    if (answer) pending.value = { type, code, preview: answer.data ?? {} }
  }

  function dismiss() {
    pending.value = undefined
  }

  async function verify() {
    const shown = pending.value
    if (!shown) return
    await withLoading(() => redeem(shown).catch(explainSilence))
    toastSuccess('核销成功')
    if (pending.value === shown) dismiss()
    onVerified(shown.type)
  }

  return reactive({ pending, scan, dismiss, verify: () => busy.run(verify) })
}
