import { reactive, ref } from 'vue'
import type { WriteOffCode, WriteOffKind, WriteOffPreview } from '@/api/types/coupon'
import { apiRequest, takeStep, tryRequest } from '@/common/request'
import { useBusy } from '@/composables/useBusy'
import { useLatest } from '@/composables/useLatest'
import { device } from '@/platform/device'
import type { DeviceError } from '@/platform/device/DeviceError'
import { alert, chooseAction, toast, toastSuccess } from '@/platform/feedback'
import { withLoading } from '@/platform/withLoading'
import { ApiError } from '@/utils/failure'
import { redeemPickup } from './redeemPickup'
import { readWriteOffCode } from './writeOffCode'

const KINDS = new Map<string, WriteOffKind>([
  ['核销优惠券', 'coupon'],
  ['核销自提码（扫码）', 'pickup'],
])

const MAY_BE_REDEEMED = {
  title: '优惠券可能已核销',
  content: '没有收到服务器的答复，请再核销一次。如果提示优惠券已使用，说明刚才已核销成功。',
}

/** The code and its preview are kept together, so that what is redeemed is what was shown. */
type ScannedCode = WriteOffCode & { preview: WriteOffPreview }

const isKnownKind = (type: string) => [...KINDS.values()].some((kind) => kind === type)

/** The scanned code of this kind; without one, the user has been told whatever there is to tell. */
async function scanCode(kind: WriteOffKind) {
  const text = await device.scanner.scanQrCode().catch((error: DeviceError) => {
    if (!error.cancelled) toast('扫码失败')
  })
  if (text === undefined) return undefined

  const scanned = readWriteOffCode(text)
  if (scanned?.type === kind) return scanned.code
  if (!scanned) toast('无效的核销码')
  else if (isKnownKind(scanned.type)) toast('核销类型错误')
  return undefined
}

const tellDone = () => toastSuccess('核销成功')

/** The server keeps no record of it that could be looked at, and refuses the next try if the first has gone through. */
function explainSilence(error: unknown): never {
  if (error instanceof ApiError && error.unanswered) void alert(MAY_BE_REDEEMED)
  throw error
}

const redeem = ({ type, code, preview }: ScannedCode) =>
  type === 'coupon'
    ? apiRequest('verifyMallMarketingCoupon', { user_coupon_id: Number(code) }).then(tellDone, explainSilence)
    : redeemPickup(
        preview.order_id,
        (isTaken) => takeStep('verifyMallPickup', { pickup_scan_code: code }, isTaken),
        tellDone,
      )

/** Staff scan a customer's code, look at what it stands for, and redeem it. */
export function useWriteOff(onVerified: (kind: WriteOffKind) => void) {
  const pending = ref<ScannedCode>()
  const latest = useLatest()
  const busy = useBusy()

  async function scan() {
    const type = KINDS.get((await chooseAction([...KINDS.keys()])) ?? '')
    const code = type && (await scanCode(type))
    if (!type || !code) return

    const isLatest = latest.begin()
    const answer = await tryRequest('getCodePickupPreview', { type, code })
    if (answer && isLatest()) pending.value = { type, code, preview: answer.data ?? {} }
  }

  function dismiss() {
    pending.value = undefined
  }

  async function verify() {
    const shown = pending.value
    if (!shown) return
    await withLoading(async () => redeem(shown))
    if (pending.value === shown) dismiss()
    onVerified(shown.type)
  }

  return reactive({ pending, scan, dismiss, verify: () => busy.run(verify) })
}
