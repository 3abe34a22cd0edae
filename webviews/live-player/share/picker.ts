import { reactive, ref } from 'vue'
import type { LiveShareChannel, LiveShareLinkKind, LiveShareRequest, LiveShareSubject } from '@/api/types/liveBridge'
import { asText, firstText } from '@/utils/loose'

const TAP_LOCK_MS = 450

/** Two questions, where to and what; the answer goes to `execute`. Nothing is kept between openings. */
export function initLiveShareSheet(execute: (request: LiveShareRequest) => void) {
  const step = ref<'target' | 'detail'>()
  let subject: LiveShareSubject
  let channel: LiveShareChannel = 'wechat'
  let lockedUntil = 0

  const accepts = (shown: typeof step.value) => step.value === shown && Date.now() >= lockedUntil

  function close() {
    step.value = undefined
    lockedUntil = Date.now() + TAP_LOCK_MS
  }

  function openLiveSharePicker({ bind_live_id, title, cover }: Partial<LiveShareSubject>) {
    subject = { bind_live_id: firstText(bind_live_id), title: asText(title), cover: asText(cover) }
    if (subject.bind_live_id) step.value = 'target'
  }

  function chooseChannel(chosen: LiveShareChannel) {
    if (!accepts('target')) return
    channel = chosen
    step.value = 'detail'
  }

  function chooseKind(link_kind: LiveShareLinkKind) {
    if (!accepts('detail')) return
    close()
    execute({ ...subject, channel, link_kind })
  }

  function cancel() {
    if (step.value && accepts(step.value)) close()
  }

  return reactive({ step, openLiveSharePicker, chooseChannel, chooseKind, cancel })
}
