/** A payment or a transfer, as WeChat would show it. */
export interface Bill {
  /** The pharmacy, or whoever else is paid or pays. */
  party: string
  /** Such as "¥12.50". */
  amount: string
  subject: string
}

/** The app hands WeChat only a token, so the stand-in asks the server what that stands for. */
export const readBill = async (path: string): Promise<Bill | null> => (await fetch(`/sandbox/${path}`)).json()

export const paymentInWords = (bill: Bill | null) =>
  bill ? `向${bill.party}支付 ${bill.amount}\n${bill.subject}` : '微信查不到这笔付款。'

/** WeChat tells the merchant's server before it tells the app. */
export const settleBill = async (token: string) => (await fetch(`/sandbox/bills/${token}`, { method: 'POST' })).ok
