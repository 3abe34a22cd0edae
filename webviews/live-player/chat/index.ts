/*
 * Assembles the chat of a room, subscribing the lines to chat batches and giving each other part
 * the same page to work from.
 */
import type { LivePlayerPage } from '../page/createLivePlayerPage'
import { createComposer } from './composer'
import { createChatLines } from './lines'
import { createCheckin, createStreamerWarning } from './prompts'

export function initLiveChat(page: LivePlayerPage) {
  const lines = createChatLines()
  page.events.on('chatBatch', lines.applyBatch)

  return { lines, composer: createComposer(page), checkin: createCheckin(page), warning: createStreamerWarning(page) }
}
