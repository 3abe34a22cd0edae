import type { Id } from '@/api/types/common'
import type { RedPacketWithdrawTicket } from '@/api/types/withdrawal'
import { getAppDisplayName } from '@/common/editions'
import { apiRequest, takeStep } from '@/common/request'
import { openWithdrawMiniProgram } from '@/features/sharing/miniProgram/toWxMiniProgram'
import { device } from '@/platform/device'
import { DeviceError } from '@/platform/device/DeviceError'
import { alert, toast, toastSuccess } from '@/platform/feedback'
import { whileHere } from '@/platform/whileHere'
import { withLoading } from '@/platform/withLoading'
import { useUserStore } from '@/store/user'
import { formatDate } from '@/utils/date'
import { ApiError, failureText, hasCode } from '@/utils/failure'
import { asList, sameId } from '@/utils/loose'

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
  /** Asks whether a packet has been paid out, for when the server's answer is lost. */
  isWithdrawn?: (id: Id) => Promise<boolean>
  beforeWechat?: () => unknown
}

const ENTRIES = { marketing: 'postUserRedPacketWithdraw', course: 'withdrawRedPacket' } as const
const WITHDRAWAL_REFUSED = 401108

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

function explainRefusal(kind: RedPacketKind, error: ApiError) {
  if (hasCode(error, WITHDRAWAL_REFUSED)) {
    // Customer service needs the user and the time to look the refusal up.
    const time = formatDate(Date.now(), 'YYYY-MM-DD HH:mm')
    void alert({ content: `用户${useUserStore().weUserId ?? ''}于${time}提现申请失败，${failureText(error, '')}` })
  } else if (kind === 'marketing') {
    toast(failureText(error, '提现失败'))
  }
}

async function isCoursePacketWithdrawn(id: Id) {
  const { data } = await apiRequest('getRedPacket', { status: 'withdrawn', page: 1, page_size: 10, noMessage: true })
  return asList(data).some((packet) => sameId(packet.id, id))
}

/** Withdraws a red packet of a live's marketing or of a course into the user's WeChat wallet. */
export async function withdrawRedPacket(kind: RedPacketKind, id: Id, options?: WithdrawalOptions): Promise<Withdrawal> {
  const isWithdrawn = kind === 'course' ? isCoursePacketWithdrawn : options?.isWithdrawn
  let isPaidOut = false
  const lookAtRecord = async () => (isPaidOut = Boolean(await isWithdrawn?.(id)))
  const params = { id, noMessageFor: [WITHDRAWAL_REFUSED] }
  const request = withLoading(() => takeStep(ENTRIES[kind], params, lookAtRecord))
  const answer = await whileHere(
    request.catch((error: unknown) => {
      if (!(error instanceof ApiError)) throw error
      explainRefusal(kind, error)
      return error
    }),
  )
  if (answer instanceof ApiError) return { outcome: 'refused', error: answer }
  return confirmTransfer(isPaidOut ? { old_version: true } : answer.data, options)
}
