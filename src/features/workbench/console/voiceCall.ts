/*
 * Opens a call window for the doctor, sends the visitor an invitation and, once that has arrived,
 * posts a card to the console. A step that fails keeps the later ones from running.
 */
import type { Id } from '@/api/types/common'
import { settings } from '@/common/settings'
import { cardPicture } from '@/features/messaging/webChat/cards'
import { device } from '@/platform/device'
import { toast } from '@/platform/feedback'
import { sameId } from '@/utils/loose'
import { withQuery } from '@/utils/url'
import { echoToVisitor, postAgentCard } from './bridge'
import { watchChat } from './nextChat'

interface Call {
  doctor_token: string
  /** The chat. */
  uuid: string
  doctor_id: Id
}

export const mayCall = (doctorId: unknown) => settings.callEnabledDoctorIds.some((id) => sameId(id, doctorId))

/** Opens the doctor's call window, which is no page of this app, and asks the customer to join. */
export async function requestVoiceCall(kind: 'voice', call: Call) {
  // Taken before the first await, so that a change of chat during the echo keeps the card out of
  // the next chat.
  const isChatOpen = watchChat()
  const address = withQuery(`${device.system.origin()}/web/#/pages/call/index`, { callType: kind, ...call })
  try {
    // Opened before any await, because browsers may block a popup that does not follow directly
    // from a click.
    const opened = device.agentConsole.openWindow(address, 'width=800,height=600')
    if (!opened) return toast('无法打开新窗口，请检查浏览器弹窗设置')
  } catch {
    return toast('打开通话窗口失败')
  }

  const isAsked = await echoToVisitor(call.uuid, `callVoice_${call.doctor_token}`, { once: true })
  if (isAsked && isChatOpen()) {
    postAgentCard({ title: '语音通话申请', img: cardPicture(settings.agentCardPictures.call), target: '' })
  }
}
