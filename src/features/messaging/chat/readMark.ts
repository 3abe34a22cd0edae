import { tryRequest } from '@/common/request'
import { usePageHide, usePageShow } from '@/composables/usePageShow'
import { toImUid } from '@/utils/imUid'
import { createTimers } from '@/utils/timers'

/**
 * Returns the function that tells the server, and through it the peer, that all of the peer's messages have been read.
 * While the user can't see the chat, it waits for their return.
 */
export function useReadMark(peerUnionId: string) {
  // Outlives the page: what the user has seen is marked read even if they leave at once.
  const timers = createTimers()
  let shown = true
  let waiting = false

  function markRead(delayMs = 0) {
    waiting = !shown
    if (waiting || !peerUnionId) return
    timers.clear()
    timers.after(delayMs, () =>
      tryRequest('wukongMessageRead', {
        target_im_uid: toImUid(peerUnionId),
        is_read_all: true,
        noMessageFor: ['dropped'],
      }),
    )
  }

  usePageHide(() => (shown = false))
  usePageShow(() => {
    shown = true
    if (waiting) markRead()
  })

  return markRead
}
