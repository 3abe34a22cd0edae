/*
 * Asks for confirmation, sends a pickup notice for an order and toasts the outcome. The table
 * pairs the wording with the request for a first and a repeated notice, so both go through the
 * same steps.
 */
import type { Id } from '@/api/types/common'
import { getCurrentPharmacyId } from '@/common/pharmacyStorage'
import { tryRequest } from '@/common/request'
import { confirm, toast, toastSuccess } from '@/platform/feedback'
import { withQuery } from '@/utils/url'

const OK = 200

const NOTICES = {
  first: {
    question: '确定要通知提货吗？将发送提货码给用户。',
    sent: '通知提货成功',
    failed: '通知提货失败',
    send: (id: Id) => tryRequest('notifyPickup', { id }),
  },
  again: {
    question: '确定要重新发送提货通知吗？',
    sent: '重发通知成功',
    failed: '重发通知失败',
    // The pharmacy goes into the query string of the address, as in `?pharmacy_id=7`, apart from
    // the order id.
    send: (id: Id) =>
      tryRequest('resendPickupNotify', { id, _url: withQuery('', { pharmacy_id: getCurrentPharmacyId() }) }),
  },
}

export type PickupNotice = keyof typeof NOTICES

/** Sends the customer the pickup code after asking; resolves with whether that was tried. */
export async function sendPickupNotice(notice: PickupNotice, id: Id) {
  const { question, sent, failed, send } = NOTICES[notice]
  if (!(await confirm({ title: '提示', content: question }))) return false

  const answer = await send(id)
  // A failed request, such as one answered with status 500, yields no answer here.
  if (!answer) toast(failed)
  else if (Number(answer.code) === OK) toastSuccess(sent)
  return true
}
