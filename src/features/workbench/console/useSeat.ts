import { onScopeDispose, reactive, ref } from 'vue'
import type { SeatDoctor } from '@/api/types/workbench'
import { renewSessionBy } from '@/common/session'
import { useBusy } from '@/composables/useBusy'
import { alert, toast } from '@/platform/feedback'
import {
  maySignInAsSeat,
  readAgentPageQuery,
  releaseSeatSignIn,
  signInAsSeatDoctor,
  type AgentPageQuery,
} from './bridge'
import { watchChat } from './nextChat'

interface SeatOptions {
  /** Without a seat in the query the page works with the stored sign-in. */
  optional?: boolean
  /** Hands the sign-in back when the page is left. */
  release?: boolean
}

export type Seat = ReturnType<typeof useSeat>

/** The seat and the chat for which the console has opened this page. */
export function useSeat(query: AgentPageQuery, { optional = false, release = true }: SeatOptions = {}) {
  const { seatId, field } = readAgentPageQuery(query)
  const needsDoctor = !optional || Boolean(seatId)
  const isOutside = needsDoctor && !maySignInAsSeat()
  const doctor = ref<SeatDoctor>()
  const renewing = useBusy()
  const isChatOpen = watchChat()

  /** Signs in as the seat's doctor. Before a decision it does so again: a page may stay open for longer than a session. */
  async function signIn() {
    if (!needsDoctor) return
    doctor.value = await signInAsSeatDoctor(seatId)
  }

  /** Gives the chat's `customField`; undefined outside the console. Call it again to retry a failed sign-in. */
  async function enter() {
    if (isOutside) return undefined
    if (!doctor.value) await signIn()
    return field
  }

  /** A decision's own message of failure may have shown on the page of the next chat. */
  function tellUnsent(decision: string) {
    if (!isChatOpen()) void alert({ content: `${decision}未能提交，请回到该对话查看` })
  }

  async function renew() {
    await signIn()
    toast('已重新登录，请重试')
  }
  if (needsDoctor && !isOutside) renewSessionBy(() => renewing.run(renew))

  onScopeDispose(() => release && doctor.value && releaseSeatSignIn())
  return reactive({ seatId, field, isOutside, doctor, signIn, enter, isChatOpen, tellUnsent })
}
