/*
 * Records the hook calls that reach the live player's frame, and posts messages to the shell in
 * that frame's name. An init script fills `hookCalls` inside the frame; `batches`, `lines` and
 * `ask` read it back from there through `delivered`. Each read fetches the whole record again, so
 * nothing is used up and the helpers do not disturb one another.
 */
import type { HookCall, ShellReply } from '@/api/types/bridge'
import type { LiveChatBatch } from '@/api/types/liveChat'
import { freshId, fromWire } from '@/utils/bridge'
import type { App } from './App'
import { expect } from './journey'

declare global {
  interface Window {
    hookCalls: HookCall[]
  }
}

/** Listens in on the live viewer's bridge and speaks for its page. Call it before the room opens. */
export async function tapLiveBridge({ page }: App) {
  // Init scripts run in each new document, frames included, before its own scripts. A document
  // that is already loaded gets none, hence the need to call this before the room opens.
  await page.addInitScript(() => {
    // Each document starts with its own empty list, so a reload of the player forgets the earlier
    // calls.
    window.hookCalls = []
    addEventListener('message', ({ data }) => data?.hook && window.hookCalls.push(data))
  })
  // Resolved anew at each use, so the frame need not exist yet.
  const body = page.frameLocator('iframe[src*="live-player"]').locator('body')

  // Decodes the first argument of each call to this hook, in order of arrival. `T` is the caller's
  // word and is not checked at run time.
  async function delivered<T>(hook: string) {
    const calls = await body.evaluate(() => window.hookCalls)
    return calls.filter((call) => call.hook === hook).map(({ args }) => fromWire(String(args[0])) as T)
  }

  const batches = () => delivered<LiveChatBatch>('__liveChatDeliver')
  // Runs inside the frame, where `parent` is the shell's window. `origin` is the frame's own, so
  // the browser delivers the message only to a parent of the same origin.
  const post = (message: object) => body.evaluate((_, data) => parent.postMessage(data, origin), message)

  async function ask(request: object) {
    // The fresh id picks this request's reply out of the others that the record holds.
    const reqId = freshId()
    const reply = async () => (await delivered<ShellReply>('__livePlayerApiDeliver')).find((it) => it.reqId === reqId)
    await post({ ...request, reqId })
    await expect.poll(reply).toBeDefined()
    return reply()
  }

  /** The chat as the page would hold it after all batches so far. */
  async function lines() {
    const all = await batches()
    // A batch with `replace` starts the chat over. With flags true, false, true, false the index
    // is 2, so the third and fourth batches are read and the first two dropped.
    const lastHistory = all.map(({ replace }) => replace).lastIndexOf(true)
    return all.slice(lastHistory).flatMap(({ messages }) => messages.map(({ nick, text }) => `${nick}：${text}`))
  }

  return { batches, lines, post, ask }
}
