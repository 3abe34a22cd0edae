/*
 * Builds a collapsible panel whose buttons post `{ action, input }` on the 'sandbox-phone'
 * broadcast channel, where other windows of the same origin can hear them. The markup is made from
 * the table of actions, and one click listener serves the buttons by reading `data-action`.
 */
import { html } from 'hono/html'
import type { Owner } from '../device/owner'

/**
 * The action is also the id of its textarea. An entry without an example gets no textarea, so its
 * message carries `input: undefined`.
 */
const actions: [action: keyof Owner, label: string, example?: string][] = [
  ['pressBack', 'Press the back key'],
  ['leaveApp', 'Send the app to the background'],
  ['returnToApp', 'Bring it back to the front'],
  ['openLink', 'Open this link', 'cjapp://a/pages/mine/index'],
  [
    'returnWithClipboard',
    'Return with this on the clipboard',
    '【栖禾健康】长按复制打开栖禾健康App，健康分享课程！!100001!@2',
  ],
  ['tapNotification', 'Tap this notification (push must be on)', '{"deeplink":"S.page=pages/mine/myOrders/index;end"}'],
]

/** The part of /sandbox/ that acts on the phone instead of the server. */
export const phoneForms = html`<details>
  <summary>The customer's phone</summary>
  <p>These act on the app in the customer's window. Switching tabs also hides and shows it.</p>
  ${actions.map(
    ([action, label, example]) =>
      html`<p>
        ${example && html`<textarea id="${action}" aria-label="${action}">${example}</textarea>`}
        <button data-action="${action}">${label}</button>
      </p>`,
  )}
  <script>
    const phones = new BroadcastChannel('sandbox-phone')
    addEventListener('click', ({ target }) => {
      const { action } = target.dataset
      if (action) phones.postMessage({ action, input: document.getElementById(action)?.value })
    })
  </script>
</details>`
