import { html } from 'hono/html'
import { plainPage } from '../../core/html'
import { web } from '../../core/web'

/** The hosted customer-service chat: it only shows what it was launched with. */
web.get('/wapchat.html', (context) => {
  const launch = context.req.query()
  const rows = Object.entries(launch).map(
    ([name, value]) =>
      html`<dt><b>${name}</b></dt>
        <dd style="overflow-wrap: anywhere" data-name="${name}">${value}</dd>`,
  )
  return context.html(plainPage(`模拟在线客服：${launch.urlTitle ?? ''}`, html`<dl>${rows}</dl>`))
})
