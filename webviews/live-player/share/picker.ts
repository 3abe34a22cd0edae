/*
 * Holds the share sheet's state: opening stores the subject, the channel choice moves the step on,
 * and the kind choice closes the sheet and hands over the combined request.
 */
import { reactive, ref } from 'vue'
import type { LiveShareChannel, LiveShareLinkKind, LiveShareRequest, LiveShareSubject } from '@/api/types/liveBridge'
import { asText, firstText } from '@/utils/loose'

/** Two questions, where to and what; the answer goes to `execute`. Nothing is kept between openings. */
export function initLiveShareSheet(execute: (request: LiveShareRequest) => void) {
  const step = ref<'target' | 'detail'>()
  let subject: LiveShareSubject
  let channel: LiveShareChannel = 'wechat'

  function close() {
    step.value = undefined
  }

  function openLiveSharePicker({ bind_live_id, title, cover }: Partial<LiveShareSubject>) {
    subject = { bind_live_id: firstText(bind_live_id), title: asText(title), cover: asText(cover) }
    if (subject.bind_live_id) step.value = 'target'
  }

  function chooseChannel(chosen: LiveShareChannel) {
    channel = chosen
    step.value = 'detail'
  }

  function chooseKind(link_kind: LiveShareLinkKind) {
    if (step.value !== 'detail') return
    // Closing comes first, so a second tap fails the step check above and execute runs once per
    // opening.
    close()
    execute({ ...subject, channel, link_kind })
  }

  // Wrapping in reactive unwraps the ref, so callers read picker.step without .value.
  return reactive({ step, openLiveSharePicker, chooseChannel, chooseKind, close })
}
