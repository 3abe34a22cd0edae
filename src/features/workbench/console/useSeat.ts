import { onScopeDispose, reactive, ref } from 'vue'
import type { SeatDoctor } from '@/api/types/workbench'
import {
  maySignInAsSeat,
  readAgentPageQuery,
  releaseSeatSignIn,
  signInAsSeatDoctor,
  type AgentPageQuery,
} from './bridge'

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
  let hasLeft = false

  const handBack = () => release && doctor.value && releaseSeatSignIn()

  /**
   * Signs in as the seat's doctor if needed and gives the chat's `customField`; undefined outside the console. Call it
   * again to retry a failed sign-in.
   */
  async function enter() {
    if (isOutside) return undefined
    if (needsDoctor) doctor.value ??= await signInAsSeatDoctor(seatId)
    if (hasLeft) handBack()
    return field
  }

  onScopeDispose(() => {
    hasLeft = true
    handBack()
  })
  return reactive({ seatId, field, isOutside, doctor, enter })
}
