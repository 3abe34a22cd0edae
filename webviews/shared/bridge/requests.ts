import type { BridgeMessage, ShellReply } from '@/api/types/bridge'
import { freshId, fromWire } from '@/utils/bridge'
import { ApiError } from '@/utils/failure'

export interface RequestTerms {
  timeoutMs: number
  timeoutText: string
  /** For a refusal that gives no reason. */
  failureText: string
}

/** Matches the host's replies to the page's requests. Every failure is an `ApiError`; a time-out has only a message. */
export function createRequests<Request extends BridgeMessage>(post: (message: Request & { reqId: string }) => void) {
  const pending = new Map<string, (reply: ShellReply) => void>()

  function request<Data>(message: Request, { timeoutMs, timeoutText, failureText }: RequestTerms) {
    const reqId = freshId()
    return new Promise<Data>((resolve, reject) => {
      const timer = setTimeout(() => {
        pending.delete(reqId)
        reject(new ApiError(timeoutText))
      }, timeoutMs)

      pending.set(reqId, (reply) => {
        pending.delete(reqId)
        clearTimeout(timer)
        if (reply.ok) return resolve(reply.data as Data)
        const msg = reply.error || failureText
        reject(new ApiError(msg, { msg, code: reply.errorCode }))
      })
      post({ ...message, reqId })
    })
  }

  /** Takes a `ShellReply` in its wire form, and throws when it is none. */
  function deliver(base64: string) {
    const reply = fromWire(base64) as ShellReply
    pending.get(reply.reqId)?.(reply)
  }

  return { pending, request, deliver }
}
