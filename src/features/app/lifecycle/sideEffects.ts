import { watch } from 'vue'
import { restoreImSession } from '@/common/imSession'
import { hasToken } from '@/common/request/tokens'
import { checkClipboard } from '@/features/app/links/clipboardCheck'
import { resumePush, stopPush } from '@/features/app/push/jpushClient'
import { isPushEnabled } from '@/features/app/push/pushSwitch'
import { storage } from '@/platform/storage'
import { useWukongImStore } from '@/store/wukongIm'
import { ignore } from '@/utils/async'

const CLIPBOARD_COOLDOWN_MS = 3000

let lastClipboardCheckAt = 0
let imRestoreInFlight = false
/** Only in front: a phone in the pocket must not take the chats from the one in the user's hand. */
let stopWatchingForRefusal: () => void = ignore

function checkClipboardWithCooldown() {
  if (Date.now() - lastClipboardCheckAt < CLIPBOARD_COOLDOWN_MS) return
  lastClipboardCheckAt = Date.now()
  void checkClipboard()
}

async function restoreWukongImOnce() {
  if (imRestoreInFlight) return
  imRestoreInFlight = true
  await restoreImSession().finally(() => (imRestoreInFlight = false))
}

/** In front, messages come over the IM connection and push is silent. */
export function runForegroundSideEffects() {
  checkClipboardWithCooldown()
  stopPush()
  const im = useWukongImStore()
  im.startHeartbeat()
  im.sdk?.wake()
  void restoreWukongImOnce()
  // The client reconnects by itself, but not after a refusal.
  stopWatchingForRefusal()
  stopWatchingForRefusal = watch(
    () => im.connectStatus,
    (status) => status === 'failed' && restoreWukongImOnce(),
  )
}

/** Hands over to push. If the user has push off, the IM heartbeat goes on, as the only way to reach them. */
export function runBackgroundSideEffects() {
  stopWatchingForRefusal()
  // After a sign-in or an account switch push runs in front too, and would go on for the account that has signed out.
  if (!hasToken()) stopPush()
  if (!isPushEnabled()) return
  resumePush(storage.get('userinfo') ?? {})
  useWukongImStore().stopHeartbeat()
}
