import type { Id } from '@/api/types/common'
import type { RedPacketWithdrawTicket } from '@/api/types/withdrawal'
import { getAppDisplayName } from '@/common/editions'
import { apiRequest } from '@/common/request'
import { explainRefusal, REFUSED } from '@/features/orders/payment/refusal'
import { openWithdrawMiniProgram } from '@/features/sharing/miniProgram/toWxMiniProgram'
import { device } from '@/platform/device'
import { DeviceError } from '@/platform/device/DeviceError'
import { alert, toast, toastSuccess } from '@/platform/feedback'
import { whileHere } from '@/platform/whileHere'
import { withLoading } from '@/platform/withLoading'
import { ApiError, failureText, hasCode } from '@/utils/failure'

/** How a withdrawal ended. The user has been told already; the caller only brings its own screen up to date. */
export type Withdrawal =
  /** The server pays out by itself. */
  | { outcome: 'legacy' }
  /** WeChat was asked to confirm the transfer. */
  | { outcome: 'transferred' | 'cancelled' | 'failed' }
  /** WeChat could not be asked, so the withdrawal mini program was offered. */
  | { outcome: 'fallback' }
  /** The server refused, or did not answer. */
  | { outcome: 'refused'; error: ApiError }

export interface WithdrawalOptions {
  /** Shown for a confirmed transfer in place of the toast. */
  showSuccess?: () => unknown
  /** Leave out the modal after a failed transfer. */
  quietFailure?: boolean
  beforeWechat?: () => unknown
}

const ENTRIES = { marketing: 'postUserRedPacketWithdraw', course: 'withdrawRedPacket' } as const

export type RedPacketKind = keyof typeof ENTRIES

function offerMiniProgram(): Withdrawal {
  void openWithdrawMiniProgram()
  return { outcome: 'fallback' }
}

/** Takes a withdrawal that the server has prepared to its end. */
async function confirmTransfer(
  ticket: RedPacketWithdrawTicket | null | undefined,
  {
    showSuccess = () => toastSuccess('提现成功！', { mask: true }),
    quietFailure,
    beforeWechat,
  }: WithdrawalOptions = {},
): Promise<Withdrawal> {
  if (!ticket) return offerMiniProgram()
  if (ticket.old_version || ticket.dold_version) {
    toastSuccess('提现已发起，请留意微信通知。', { mask: true })
    return { outcome: 'legacy' }
  }

  try {
    const order = { mchId: ticket.mch_id, package: ticket.package_info, appId: ticket.appid }
    beforeWechat?.()
    await device.merchantTransfer.requestMerchantTransfer(order)
    showSuccess()
    return { outcome: 'transferred' }
  } catch (failure) {
    const error = DeviceError.from(failure)
    if (error.code === 'unavailable') return offerMiniProgram()
    if (error.cancelled) return { outcome: 'cancelled' }
    if (!quietFailure) void alert({ content: getAppDisplayName() + error.message })
    return { outcome: 'failed' }
  }
}

/** Withdraws a red packet of a live's marketing or of a course into the user's WeChat wallet. */
export async function withdrawRedPacket(kind: RedPacketKind, id: Id, options?: WithdrawalOptions): Promise<Withdrawal> {
  const answer = await whileHere(
    withLoading(() => apiRequest(ENTRIES[kind], { id, noMessageFor: [REFUSED] })).catch((error: unknown) => {
      if (!(error instanceof ApiError)) throw error
      if (hasCode(error, REFUSED)) explainRefusal('提现', error)
      else if (kind === 'marketing') toast(failureText(error, '提现失败'))
      return error
    }),
  )
  if (answer instanceof ApiError) return { outcome: 'refused', error: answer }
  return confirmTransfer(answer.data, options)
}
