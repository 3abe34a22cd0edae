/*
 * Checks that simultaneous requests to leave during a call share one question and its answer. The
 * call stays open through both rounds, so the second round has to ask anew.
 */
import { expect, it } from 'vitest'
import { phone } from '@testing/phone'
import { sleep } from '@/utils/async'
import { mayLeadAway } from '@/platform/leadAway'
import { useVoiceCallStore } from './voiceCall'

it('asks once before a call is ended, however many links and notifications come meanwhile', async () => {
  expect(await mayLeadAway()).toBe(true)
  useVoiceCallStore().enterCall({ channelId: 'im:peer' })
  for (const hangsUp of [false, true]) {
    const answers = Promise.all([mayLeadAway(), mayLeadAway()])
    await sleep(0)
    // Taking the dialogs out of the list lets the next round count just its own.
    expect(phone.modals.splice(0).map(({ content, close }) => (close(hangsUp), content))).toEqual([
      '当前正在通话中，是否挂断并退出？',
    ])
    expect(await answers).toEqual([hangsUp, hangsUp])
  }
})
