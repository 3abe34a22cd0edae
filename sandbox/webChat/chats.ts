// The stand-in for the hosted customer-service chat: what both of its sides share. It carries cards and echoes only.
import type { WebSocket } from 'ws'
import type { ChatCardTag } from '@/api/types/workbench'
import { sleep } from '@/utils/async'
import { asList, asRecord, asText, isRecord, parseJson, sameId } from '@/utils/loose'
import { on } from '../core/rest'
import { onSocket } from '../core/web'
import { ARCHIVE_REVIEW_PAGE, FORM_REVIEW_PAGE, webChats, type Card, type WebChat } from '../seed/workbench/webChats'

export const CHANGES_SOCKET = '/web-chat/changes'

/** Lets a card that was posted just before an echo, and goes round by the console, arrive first. */
const ECHO_DELAY_MS = 150

const openPages = new Set<WebSocket>()
const announceChange = () => openPages.forEach((socket) => socket.send('changed'))

onSocket(CHANGES_SOCKET, (socket) => {
  openPages.add(socket)
  socket.on('close', () => openPages.delete(socket)).on('error', () => socket.terminate())
})

function readTag(value: unknown): ChatCardTag {
  const { label, url, focusIframe, showRange } = asRecord(value)
  return {
    label: asText(label),
    url: asText(url),
    focusIframe: asText(focusIframe),
    showRange: showRange === 'seats' || showRange === 'visitor' ? showRange : 'all',
  }
}

/** A card of a launch or of a page in the console. Its picture counts only if it is one of our assets. */
export function readCard(value: unknown): Card | undefined {
  if (!isRecord(value) || !value.showCardInfoMsg) return undefined
  return {
    title: asText(value.title),
    lines: [value.sub_title, value.other_title_one].map(asText).filter(Boolean),
    img: /\/cms\/assets\/[\w-]+$/.exec(asText(value.img))?.[0] ?? '',
    tags: asList(value.tags).map(readTag),
  }
}

/** The page of our web build that a tag names; "" for none. */
export const routeOfTag = (tag?: ChatCardTag) => /\/web\/?#\/([\w/]+)$/.exec(tag?.url ?? '')?.[1] ?? ''

const routeOf = (chat: Pick<WebChat, 'card'>) => routeOfTag(chat.card?.tags[0])

/** The number of the prescription, archive or form that a chat is about. */
export const subjectOf = ({ customField }: Pick<WebChat, 'customField'>) =>
  asText(customField.recipe_id ?? customField.id)

/** The chat of a launch. A visitor who comes back about the same thing finds the same chat. */
export function launchChat(query: Partial<Record<string, string>>) {
  const { agent, productInfo } = asRecord(parseJson(query.otherParams))
  const launch = {
    title: query.urlTitle ?? '',
    clientId: query.clientId ?? '',
    // Some pages write a missing seat as the text "null".
    agent: asText(agent).replace(/^null$/, '') || undefined,
    customField: asRecord(parseJson(query.customField)),
    card: readCard(productInfo),
  }
  const keyOf = (chat: typeof launch | WebChat) => [chat.clientId, routeOf(chat) || chat.title, subjectOf(chat)].join()
  const known = webChats().rows.find((chat) => keyOf(chat) === keyOf(launch))
  const chat = known ? Object.assign(known, launch) : webChats().insert({ ...launch, messages: [] })
  announceChange()
  return chat
}

export function post(chat: WebChat, message: WebChat['messages'][number]) {
  chat.messages.push(message)
  announceChange()
}

function sessionIdOf(chat: WebChat) {
  const prefix = { [FORM_REVIEW_PAGE]: 'review_', [ARCHIVE_REVIEW_PAGE]: 'create_' }[routeOf(chat)]
  return prefix ? prefix + subjectOf(chat) : chat.customField.uuid
}

// All of a customer's chats with doctors have one session id, so the echo goes to the one that an agent opened last.
on('callUserJump', async ({ params: { session_id, message = '' } }) => {
  await sleep(ECHO_DELAY_MS)
  const [chat] = webChats()
    .rows.filter((row) => sameId(sessionIdOf(row), session_id))
    .sort((a, b) => (b.attendedAt ?? 0) - (a.attendedAt ?? 0))
  // What follows "callVoice_" is a doctor's token, which nobody in the chat may see.
  if (chat) post(chat, { echo: message.replace(/^callVoice_.*/s, 'callVoice_…') })
})
