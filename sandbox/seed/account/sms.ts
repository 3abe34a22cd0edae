/*
 * Issues text-message codes, redeems them, and shows the newest one for a number on a sandbox
 * page. All of it goes by the last message stored for the number.
 */
import { randomInt } from 'node:crypto'
import { refuse } from '../../core/answers'
import { defineTable } from '../../core/state'
import { web } from '../../core/web'

interface SmsMessage {
  id: number
  phone: string
  code: string
  used?: boolean
}

const messages = defineTable<SmsMessage>()

/**
 * Filtering makes a new array, so pop takes nothing out of the table.
 */
const lastMessageTo = (phone: string) =>
  messages()
    .rows.filter((message) => message.phone === phone)
    .pop()

export function sendSmsCode(phone: string, digits: number) {
  // The upper bound is exclusive: 6 digits gives 100000 to 999999, so a code never starts with
  // zero or comes out short.
  return messages().insert({ phone, code: String(randomInt(10 ** (digits - 1), 10 ** digits)) })
}

/** Accepts the newest code of a number, once. */
export function redeemSmsCode({ phone, code }: { phone: string; code: string }) {
  const message = lastMessageTo(phone)
  // A number that was never sent a code is refused here too.
  if (message?.code !== code || message.used) refuse('验证码错误')
  message.used = true
}

export const readSmsCode = ({ phone }: { phone: string }) => lastMessageTo(phone)?.code ?? ''

// The stand-in phone shows the code in a banner.
web.get('/sandbox/sms/:phone', (context) => context.text(readSmsCode(context.req.param())))
