import { computed, reactive, ref } from 'vue'
import type { RedPacketWithdrawTicket } from '@/api/types/withdrawal'
import { apiRequest } from '@/common/request'
import { useBusy } from '@/composables/useBusy'
import { useLeave } from '@/composables/useLeave'
import { usePageTimer } from '@/composables/usePageTimer'
import { useWechatTask } from '@/features/orders/wechatTask/useWechatTask'
import { device } from '@/platform/device'
import { DeviceError } from '@/platform/device/DeviceError'
import { alert, toast, toastError, toastSuccess } from '@/platform/feedback'
import { hasCode, ignoreApiError } from '@/utils/failure'

const TEST_UNDER_WAY = 401105
const POLL_MS = 1000
const RESULT_MS = 1000
const REPORT_WITHIN_MS = 2000
const BLOCKING = { mask: true }

function explainFailedTransfer(failure: unknown) {
  const { code, message } = DeviceError.from(failure)
  if (code === 'unavailable') toast('当前设备不支持微信确认收款')
  else toastError(message ? '你已取消提现' : '提现有误！')
}

/** Starts a test payout from a merchant account, has the user confirm it in WeChat, and waits for the server's verdict. */
export function useTransferTest(account: { pharmacy_id: string; id: string }) {
  const covered = ref(false)
  const isPolling = ref(false)
  const asking = useBusy()
  const timers = usePageTimer()
  const page = useLeave()
  let ticket: RedPacketWithdrawTicket = {}

  // WeChat reports nothing to a user who comes back by the task switcher. Then the server says how the test stands.
  const wechatTask = useWechatTask(async () => {
    await new Promise<void>((resolve) => timers.after(REPORT_WITHIN_MS, resolve))
    if (wechatTask.state !== 'asking') return
    wechatTask.become('none')
    await start()
  })

  async function askForVerdict() {
    // Only the first failed poll shows a message: it removes the cover, which silences the later ones.
    const answer = await apiRequest('getRedPacketMchDetail', { ...account, noMessage: !covered.value }).catch(
      ignoreApiError,
    )
    const { status, test_failed_reason } = answer?.data ?? {}
    if (!answer) covered.value = false
    if (status !== 'passed' && status !== 'failed') return

    // While another page lies on top, polling goes on, so that the verdict shows when the user is back.
    if (!page.isOnTop()) return
    timers.clear()
    covered.value = false
    if (status === 'passed') toastSuccess('测试通过！', BLOCKING)
    else void alert({ content: `测试不通过：${test_failed_reason ?? ''}` })
    page.after(RESULT_MS)
  }

  function poll() {
    if (isPolling.value) return
    isPolling.value = covered.value = true
    timers.every(POLL_MS, () => asking.run(askForVerdict))
  }

  async function start() {
    covered.value = true
    try {
      ticket =
        (await apiRequest('testRedPacketMch', { ...account, need_transfer: true, noMessageFor: [TEST_UNDER_WAY] }))
          .data ?? {}
      covered.value = false
      if (!ticket.old_version) return
      toastSuccess('提现已发起!', BLOCKING)
      poll()
    } catch (error) {
      ignoreApiError(error)
      covered.value = false
      if (hasCode(error, TEST_UNDER_WAY)) poll()
    }
  }

  async function confirmInWechat() {
    const { mch_id: mchId, appid, package_info } = ticket
    if (!mchId || !package_info) return toastError('测试不通过！', BLOCKING)
    wechatTask.become('open')
    await device.merchantTransfer
      .requestMerchantTransfer({ mchId, appId: appid || undefined, package: package_info })
      .finally(() => wechatTask.become('none'))
      .then(poll, explainFailedTransfer)
  }

  const isBlocked = computed(() => covered.value || isPolling.value || wechatTask.state !== 'none')

  void start()
  return reactive({ covered, isBlocked, confirm: () => isBlocked.value || confirmInWechat() })
}
