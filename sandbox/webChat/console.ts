/*
 * Serves a page where a seat picks a chat, sees its cards and opens the pages named by its tags in
 * a frame alongside. The GET handler works out seat and chat from the query and hands the parts to
 * `chatPage`, with an address for live refreshes. The script in `FRAME` swaps in another chat
 * without touching the frame, and sends messages from the framed page to the cards route, which
 * posts them into the chat named in the address bar. The choice of seat and chat lives in that
 * address, while the chats themselves come from `webChats()`.
 */
import { readFileSync } from 'node:fs'
import { html } from 'hono/html'
import type { ChatCardTag } from '@/api/types/workbench'
import { withQuery } from '@/utils/url'
import { originNamed } from '../core/origins'
import { web } from '../core/web'
import { DoctorId, doctors } from '../seed/health/doctors'
import { webChats, type WebChat } from '../seed/workbench/webChats'
import { post, readCard, routeOfTag, subjectOf } from './chats'
import { chatPage, chatView } from './views'

const PATH = '/web-chat/console'
/**
 * Read once at load, relative to the working directory, so a missing file stops the import and
 * later edits need a restart. It stays plain text because `tagLink` only searches it.
 */
const ROUTE_TABLE = readFileSync('src/pages.json', 'utf8')

const STYLE = `
  body { display: grid; grid-template: auto 1fr / 250px 340px minmax(380px, 1fr); height: 100vh }
  header { grid-column: 1 / -1; display: flex; align-items: center; gap: 4px; color: #fff; background: #243b53 }
  header a { padding: 4px 12px; border-radius: 16px; color: inherit; text-decoration: none }
  header a[aria-current] { color: #243b53; background: #fff }
  #chats, main { min-height: 0; overflow-y: auto; border-right: 1px solid #cbd2d9 }
  #chats { background: #fff }
  #chats a { display: block; padding: 10px 16px; border-top: 1px solid #e4e7eb; color: inherit; text-decoration: none }
  #chats a[aria-current] { background: #dcecfb }
  #chats small { display: block; color: #52606d }
  iframe { width: 100%; height: 100%; border: 0 }
`

/**
 * A chat without an agent is listed at every seat. `filter` returns a new array, so `chatLinks`
 * can reverse it in place without reordering the stored rows.
 */
const chatsAt = (seat: string) => webChats().rows.filter(({ agent }) => !agent || agent === seat)

const current = (isCurrent: boolean) => isCurrent && html`aria-current="true"`

const seatLinks = (seat: string) =>
  doctors().rows.map(({ name, seat_no }) => {
    // Counts only chats that name this seat: with two of those and one without an agent, the label
    // ends in （2） while the list shows three.
    const asked = webChats().rows.filter(({ agent }) => agent === seat_no).length
    const label = `${name} ${seat_no}${asked ? `（${asked}）` : ''}`
    return html`<a href="${withQuery(PATH, { seat: seat_no })}" ${current(seat_no === seat)}>${label}</a>`
  })

const chatLinks = (seat: string, open?: WebChat) =>
  chatsAt(seat)
    .reverse()
    .map(
      (chat) =>
        html`<a href="${withQuery(PATH, { seat, chat: chat.id })}" ${current(chat === open)}>
          <b>${chat.title}${subjectOf(chat) && ` #${subjectOf(chat)}`}</b>
          <small>${chat.card?.title} ${chat.clientId}</small>
        </a>`,
    )

/** The tag's page is taken from the console's own origin, whichever origin the tag names. */
function tagLink(tag: ChatCardTag, seat: string, { customField }: WebChat) {
  // Without a route the answer is undefined, and `cardView` then shows the bare label. The quotes
  // in the search below make it match a whole entry: `pages/a` is not found in `"pages/ab"`.
  const route = routeOfTag(tag)
  if (!route) return undefined
  if (!ROUTE_TABLE.includes(`"${route}"`)) return html`<p class="tag">${tag.label}：本应用没有这个页面</p>`
  const address = withQuery(`/web#/${route}`, { exten: seat, customField })
  return html`<a class="action" href="${address}" target="page">${tag.label}</a>`
}

const openChat = (seat: string, chat: WebChat) =>
  html`<h2>${chat.title}</h2>
    ${chatView(chat, { range: 'seats', tagLink: (tag) => tagLink(tag, seat, chat) })}`

/** All chats share one frame. A tag in the next chat gives it another address, as long as it stays open. */
const FRAME = html`<iframe name="page" title="工作页面"></iframe>
  <script>
    addEventListener('click', async (event) => {
      const link = event.target.closest('#chats a')
      if (!link) return
      event.preventDefault()
      const next = new DOMParser().parseFromString(await (await fetch(link.href)).text(), 'text/html')
      history.replaceState(null, '', link.href)
      document.body.dataset.address = next.body.dataset.address
      for (const part of ['nav', 'main']) document.querySelector(part).replaceWith(next.querySelector(part))
    })
    addEventListener('message', ({ source, origin, data }) => {
      if (source !== document.querySelector('iframe').contentWindow || origin !== location.origin) return
      const chat = new URLSearchParams(location.search).get('chat')
      fetch('/web-chat/chats/' + chat + '/cards', { method: 'POST', body: JSON.stringify(data) })
    })
  </script>`

web.get(PATH, (context) => {
  const { origin, search } = new URL(context.req.url)
  // The redirect keeps the query, so the chosen seat and chat survive the change of origin.
  if (origin !== originNamed('workbench', origin))
    return context.redirect(originNamed('workbench', origin) + PATH + search)

  const { seat = doctors().get(DoctorId.online).seat_no, chat: chatId, live } = context.req.query()
  // The query gives text, hence `String(id)`. Searching only this seat's list means that a chat
  // naming another seat stays closed even if its id is in the address.
  const chat = chatsAt(seat).find(({ id }) => String(id) === chatId)
  // Background refreshes carry `live=1` and must not count as attending. The time is in
  // milliseconds on this process's own clock, so it compares only with other `performance.now()`
  // values of the same run.
  if (chat && !live) chat.attendedAt = performance.now()

  // `main` is not live itself, but the message list inside it is. The frame stands outside all
  // live parts, so a refresh never reloads the page open in it.
  const body = html`<header id="seats" data-live>
      <h1>模拟客服工作台</h1>
      坐席：${seatLinks(seat)}
    </header>
    <nav id="chats" aria-label="会话" data-live>${chatLinks(seat, chat)}</nav>
    <main>${chat ? openChat(seat, chat) : html`<p class="note">请选择左侧的会话，再点卡片上的按钮。</p>`}</main>
    ${FRAME}`
  return context.html(chatPage('模拟客服工作台', withQuery(PATH, { seat, chat: chatId, live: 1 }), body, STYLE))
})

web.post('/web-chat/chats/:id/cards', async (context) => {
  // A body that is not JSON becomes undefined instead of failing the request. When `readCard`
  // yields nothing, the reply is still 204 and no card is posted.
  const card = readCard(await context.req.json().catch(() => undefined))
  if (card) post(webChats().get(context.req.param('id')), { card })
  return context.body(null, 204)
})
