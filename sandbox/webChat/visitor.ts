/*
 * Serves the visitor's side of a chat. `/wapchat.html` launches a chat from its query, and the
 * page then refreshes from `/web-chat/chats/:id`, so updates do not go through `launchChat` again.
 */
import { html } from 'hono/html'
import { web } from '../core/web'
import { webChats, type WebChat } from '../seed/workbench/webChats'
import { launchChat } from './chats'
import { chatPage, chatView } from './views'

/**
 * `confirm_42` links to order 42, while `confirm_4a` or any other echo gets no link.
 */
function orderLink(echo: string) {
  const orderId = /^confirm_(\d+)$/.exec(echo)?.[1]
  return orderId && html`<a class="action" href="/web-chat/orders/${orderId}" target="_top">查看订单</a>`
}

const visitorPage = (chat: WebChat) =>
  chatPage(
    chat.title,
    `/web-chat/chats/${chat.id}`,
    html`<h1>模拟在线客服：${chat.title}</h1>
      <p class="note">这里只传递卡片和通知。请在<a href="/web-chat/console" target="_blank">模拟客服工作台</a>接待。</p>
      ${chatView(chat, { range: 'visitor', echoLink: orderLink })}`,
  )

web.get('/wapchat.html', (context) => context.html(visitorPage(launchChat(context.req.query()))))

web.get('/web-chat/chats/:id', (context) => {
  const chat = webChats().find(context.req.param('id'))
  // An unknown id yields an empty document, which holds no live parts, so a page refreshing from
  // it stays as it was.
  return context.html(chat ? visitorPage(chat) : '')
})

// A link straight to the order would only change the address of the running app, behind its page stack's back.
web.get('/web-chat/orders/:id{\\d+}', (context) =>
  context.redirect(`/#/pages/mine/myOrders/detail?id=${context.req.param('id')}`),
)
