/*
 * Exercises sending across a change of account and the stored copy of unsent lines. The first test
 * holds the server's answers back with deferred promises, switches the account in between, then
 * releases them and counts the requests. The second follows one pending line into storage and out
 * again.
 */
import { phone } from '@testing/phone'
import { deferred } from '@testing/scope'
import { expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { endSession } from '@/common/session'
import { storage } from '@/platform/storage'
import { unsentLines } from '@/store/unsentLines'
import { createLine } from './chatLine'
import { createParties } from './parties'
import { createSending, outletToPeer } from './sending'
import { createTimeline } from './timeline'

const credentials = { bucket_name: 'media', region: 'cn-hangzhou', signature: '{}' }

it('sends nothing in the name of the next account: no queued text, and no picture on its way', async () => {
  const [sent, uploaded] = [deferred<object>(), deferred<object>()]
  phone.server = ({ url, formData }) => {
    // Only the upload carries formData, which tells it apart from the request for credentials.
    if (formData) return uploaded.promise
    return url.endsWith('/send') ? sent.promise : { body: { data: credentials } }
  }
  Object.assign(uni, {
    chooseImage: ({ success }: { success(picked: object): void }) => success({ tempFilePaths: ['a.png'] }),
  })
  storage.set('Authorization', 'first')
  storage.set('token', 'first')
  const parties = createParties({ channelId: 'im:peer', unionId: 'peer' })
  const { sendText, sendPicture } = createSending(outletToPeer(parties), createTimeline(unsentLines('peer')))
  sendText('一')
  sendText('二')
  const picture = sendPicture('album')
  // The three are the first text, the credentials and the upload. The second text is not among
  // them, since it queues behind the first, whose answer is still held back.
  await vi.waitFor(() => expect(phone.requests).toHaveLength(3))

  void endSession()
  // The next account signs in before any answer arrives, so a check for being signed in would
  // pass. Only the session watch taken when each message was queued can stop it.
  storage.set('Authorization', 'next')
  sent.resolve({})
  uploaded.resolve({})
  await picture
  // A fourth request would be the second text or the picture's message, sent under the wrong
  // account.
  expect(phone.requests).toHaveLength(3)
  expect(unsentLines('peer').value).toEqual([])
})

it('keeps for the next run what has not been sent by then', async () => {
  const timeline = createTimeline(unsentLines('peer'))
  const update = timeline.addPending(
    createLine('img', { type: 2, text: '', url: 'a.png' }, { flow: 'out', avatar: '', time: 1, sending: true }),
  )
  await nextTick()
  expect(storage.get('unsent_lines')).toMatchObject({ peer: [{ imageUrl: 'a.png' }] })
  // A line that is no longer sending leaves the stored copy, and as it was the only one, the whole
  // key goes.
  update({ sending: false })
  await nextTick()
  expect(storage.get('unsent_lines')).toBeUndefined()
})
