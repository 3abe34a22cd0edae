/*
 * Opens a conversation between two seeded accounts and acts in it. `openChat` turns the peer's
 * account into the query that the page needs and returns once the channel is joined, so that
 * messages sent by another phone afterwards arrive live. `say` and `chooseChatAction` expect that
 * page to be open, and `chatLines` finds the rows to check.
 */
import { imUidOf, userOf, type Account } from '../../sandbox/seed/account/users'
import type { App, OpenOptions } from './App'
import { expect } from './journey'

export const CHAT = '/pages/message/conversation'
export const MESSAGE_TAB = '/pages/message/index'

/** Resolves when the chat page has joined its channel, from which on messages arrive live. Nothing on screen tells. */
export const joinOf = (app: App) =>
  app.page.waitForEvent('console', { predicate: (line) => line.text().includes('单聊频道'), timeout: 60_000 })

export async function openChat(app: App, as: Account, peerAccount: Account, options: OpenOptions = {}) {
  const peer = userOf(peerAccount)
  // The channel goes by the peer's IM uid and not by the user's id, as in "im:union-5" beside the
  // union id "union-5".
  const query = { channelId: imUidOf(peer), unionId: peer.union_id, name: peer.nick_name }
  // The listener is set before the page opens, as the console line may come while `open` is still
  // running and would then be missed. `options` is spread last, so a `query` in it replaces the
  // whole query above.
  await Promise.all([joinOf(app), app.open(CHAT, { as, query, ...options })])
}

/** A row of the message tab. */
export const chatWith = (app: App, name: string) => app.page.locator('.conversation').filter({ hasText: name })

/**
 * Without `text` no filter applies and all rows match.
 */
export const chatLines = (app: App, text?: string | RegExp) => app.page.locator('.chat-row').filter({ hasText: text })

export async function say(app: App, text: string) {
  await app.fill('消息', text)
  await app.tap('发送')
  // Retries until the field matches, so `say` returns only after the page has reacted to the tap,
  // and a following `say` does not type into a field that is about to change.
  await expect(app.page.getByRole('textbox', { name: '消息' })).toHaveValue('')
}

export async function chooseChatAction(app: App, title: string) {
  await app.tap('更多功能')
  await app.tap(title)
}
