/*
 * Gives the phone's fixed answers: `openWindow` reports false, and the calls without a result are
 * ignored.
 */
import { ignore } from '@/utils/async'
import type { AgentConsoleService } from '../device/agentConsole'

export const agentConsole: AgentConsoleService = {
  place: () => 'phone',
  postToParent: ignore,
  openWindow: () => false,
  onNewAddress: ignore,
  enableKeyboard: ignore,
}
