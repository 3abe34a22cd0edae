import { asRecord } from '@/utils/loose'
import { setClipboardText } from './clipboard'
import { tapNotification } from './push'
import { setWakeLink } from './runtime'

/** The framework hears this event and runs the hooks of the app and of the page on top, as on a phone. */
function setVisibility(state: DocumentVisibilityState) {
  const frames = [...document.querySelectorAll('iframe')].flatMap((frame) => frame.contentDocument ?? [])
  for (const page of [document, ...frames]) {
    Object.defineProperties(page, {
      visibilityState: { value: state, configurable: true },
      hidden: { value: state === 'hidden', configurable: true },
    })
    page.dispatchEvent(new Event('visibilitychange'))
    // Back in front, the browser's own tab switches count again.
    if (state === 'visible') ['visibilityState', 'hidden'].forEach((key) => Reflect.deleteProperty(page, key))
  }
}

function comeBackAfter(errand?: () => void) {
  if (!document.hidden) setVisibility('hidden')
  errand?.()
  setVisibility('visible')
}

/** What the phone's owner does outside the app, and with the phone's own key. */
export const owner = {
  pressBack: () => void uni.navigateBack({ from: 'backbutton', fail: () => undefined } as object),
  leaveApp: () => setVisibility('hidden'),
  returnToApp: () => comeBackAfter(),
  openLink: (link: string) => comeBackAfter(() => setWakeLink(link)),
  returnWithClipboard: (text: string) => comeBackAfter(() => setClipboardText(text)),
  tapNotification: (payload: unknown) => comeBackAfter(() => tapNotification(payload)),
}

export type Owner = typeof owner

declare global {
  interface Window {
    phoneOwner: Owner
  }
}

// Journeys call it directly; the page /sandbox/ reaches every phone that is open in the same browser.
window.phoneOwner = owner
new BroadcastChannel('sandbox-phone').onmessage = ({ data }) => {
  const { action, input } = asRecord(data)
  owner[action as keyof Owner](input as string)
}
