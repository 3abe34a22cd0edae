/*
 * Renders a chat as HTML for whichever side is looking, and wraps it in a page that keeps itself
 * current. `chatView` lays out the opening card and the messages, and the `Side` callbacks decide
 * which tags and echoes become links. The page's script refetches on each socket message and also
 * on opening, which picks up changes made between rendering and connecting. Refetches are chained,
 * so they apply in order and a failed one does not stop the next. Parts are swapped by id, so a
 * `data-live` element needs an id already present in the page.
 */
import { html, raw } from 'hono/html'
import type { ChatCardTag } from '@/api/types/workbench'
import { web } from '../core/web'
import { picture } from '../media/pictures'
import type { Card, WebChat } from '../seed/workbench/webChats'
import { CHANGES_SOCKET } from './chats'

/** How one side of the chat sees it. */
export interface Side {
  /**
   * Serves two purposes: it picks the tags this side may see, and it marks the cards this side
   * sent as its own.
   */
  range: 'seats' | 'visitor'
  /** Where a tag or an echo leads, if anywhere. */
  tagLink?: (tag: ChatCardTag) => unknown
  echoLink?: (echo: string) => unknown
}

/**
 * Order matters, since the first key found anywhere in the id wins:
 * `placeholder-member-call-picture` gets 话, because `call` comes before `member`. An id with none
 * of the keys gets 卡.
 */
const PICTURE_MARKS = {
  approved: '✓',
  rejected: '✕',
  call: '话',
  member: '患',
  'archive-form': '档',
  consultation: '诊',
}

web.get('/cms/assets/:id{placeholder-.+-picture}', (context) => {
  const [, mark] = Object.entries(PICTURE_MARKS).find(([word]) => context.req.param('id').includes(word)) ?? []
  return context.redirect(picture('avatar', mark ?? '卡'))
})

function cardView({ title, lines, img, tags }: Card, side: Side, from: Side['range']) {
  // A tag for the other side is dropped entirely, whereas a visible tag without a link keeps its
  // label as plain text.
  const shown = tags.filter(({ showRange }) => showRange === 'all' || showRange === side.range)
  return html`<article class="${from === side.range ? 'own' : ''}">
    ${img && html`<img src="${img}" alt="" />`}
    <div>
      <b>${title}</b>
      ${lines.map((line) => html`<p>${line}</p>`)}
      ${shown.map((tag) => side.tagLink?.(tag) || html`<span class="tag">${tag.label}</span>`)}
    </div>
  </article>`
}

/** Those whose text is a code, by its first part. */
const ECHOES: Partial<Record<string, string>> = {
  confirm: '处方已开好，请确认订单。',
  callVoice: '医生请您接听语音通话。',
}

/**
 * Only the part before the first underscore is looked up: `confirm_42` gives the text for
 * `confirm`. An echo without an entry is shown as it is.
 */
const wordingOf = (echo: string) => ECHOES[echo.split('_')[0] ?? ''] ?? echo

/**
 * The chat's own card counts as sent by the visitor, and cards among the messages as sent by the
 * seats.
 */
export const chatView = ({ card, messages }: WebChat, side: Side) =>
  html`<div id="messages" role="log" data-live>
    ${card ? cardView(card, side, 'visitor') : html`<p class="note">已接入客服。</p>`}
    ${messages.map((message) =>
      'card' in message
        ? cardView(message.card, side, 'seats')
        : html`<p class="echo"><span>${wordingOf(message.echo)}</span> ${side.echoLink?.(message.echo)}</p>`,
    )}
  </div>`

/**
 * Placed before a page's own `style`, so at equal specificity the page's rule wins. Both go in
 * through `raw`, because browsers do not decode entities inside a style element.
 */
const STYLE = `
  * { box-sizing: border-box }
  body { margin: 0; font: 16px/1.5 system-ui, sans-serif; color: #1f2933; background: #eef1f5; overflow-wrap: anywhere }
  h1, h2 { margin: 0; padding: 12px 16px; font-size: 17px }
  p { margin: 0 }
  a { color: #0b5cad }
  .note { padding: 8px 16px; font-size: 14px; color: #52606d }
  #messages { display: flex; flex-direction: column; align-items: flex-start; gap: 12px; padding: 12px 16px }
  article { display: flex; gap: 12px; max-width: 92%; padding: 12px; border-radius: 10px; background: #fff }
  article.own { align-self: flex-end; background: #dcecfb }
  article img { width: 48px; height: 48px; border-radius: 8px }
  .tag, a.action { display: inline-block; margin-top: 6px; padding: 2px 10px; border-radius: 16px; background: #f5f7fa }
  a.action { padding: 8px 18px; border-radius: 22px; color: #fff; background: #0b5cad; text-decoration: none }
  .echo { align-self: center; display: grid; justify-items: center; color: #52606d }
`

/** A page of the chat. Whenever a chat changes, it fetches `liveAddress` and takes over the parts marked `data-live`. */
export const chatPage = (title: string, liveAddress: string, body: unknown, style = '') =>
  html`<!doctype html>
    <html lang="zh-CN">
      <meta charset="utf-8" />
      <meta name="viewport" content="width=device-width, initial-scale=1" />
      <link rel="icon" href="data:," />
      <title>${title}</title>
      <style>
        ${raw(STYLE + style)}
      </style>
      <body data-address="${liveAddress}">
        ${body}
        <script>
          let updates = Promise.resolve()
          async function update() {
            const text = await (await fetch(document.body.dataset.address)).text()
            for (const part of new DOMParser().parseFromString(text, 'text/html').querySelectorAll('[data-live]')) {
              const shown = document.getElementById(part.id)
              if (!shown.isEqualNode(part)) shown.replaceWith(part)
            }
          }
          const changes = new WebSocket(location.origin.replace('http', 'ws') + '${CHANGES_SOCKET}')
          changes.onopen = changes.onmessage = () => (updates = updates.then(update).catch(() => {}))
        </script>
      </body>
    </html>`
