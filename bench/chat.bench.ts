/*
 * Measures what one incoming message costs in a chat of 20 lines and in one of 2,000. The history
 * comes from a prepared answer, the chat is opened and scrolled until every row is drawn, and then
 * messages are sent one by one, each timed until it stands last in the list. The short chat runs
 * first, as its fastest time sets the limit for the long one.
 */
import { answerNext } from '../sandbox/core/faults'
import { sendChat } from '../sandbox/im'
import type { App } from '../tests/support/App'
import { chatLines, openChat } from '../tests/support/chat'
import { test } from '../tests/support/journey'
import { fastest, meter, report } from './support/measure'

const NEW_MESSAGES = 21

/** The whole history comes as one page, which spares a hundred requests. */
function historyOf(lines: number) {
  // Lines are ten minutes apart and the newest is ten minutes old, so the messages sent later
  // follow them all in time.
  const messages = Array.from({ length: lines }, (_, index) => ({
    from_uid: index % 2 ? 'im:union-2' : 'im:union-5',
    content: `第 ${index + 1} 条：今天的血压量了吗？记得写在记录表上。`,
    timestamp: Date.now() - (lines - index) * 600_000,
    is_read: true,
  }))
  return { messages, has_more: false }
}

/** Runs in the page, so that the driver's own search for elements is not counted. */
function awaitLastLine(text: string) {
  const list = document.querySelector('[role=log]') as HTMLElement
  const isDrawn = () =>
    list.querySelector('.chat-scroller__anchor')?.previousElementSibling?.textContent?.endsWith(text)
  return new Promise<void>((resolve) => {
    const observer = new MutationObserver(() => isDrawn() && resolve(observer.disconnect()))
    observer.observe(list, { childList: true })
    // The row may already be there when the observer starts, and then no mutation would come to
    // settle the promise.
    if (isDrawn()) resolve(observer.disconnect())
  })
}

/** Runs in the page: scrolls up until every line is drawn. */
async function scrollThrough(lines: number) {
  const area = [...document.querySelectorAll('.chat-scroller .uni-scroll-view')].pop() as HTMLElement
  while (document.getElementsByClassName('chat-row').length < lines) {
    // Setting scrollTop to the value it already has fires no scroll event, so each round moves
    // away from the top and back to it.
    for (const top of [200, 0]) {
      area.scrollTop = top
      await new Promise((resolve) => setTimeout(resolve, 110))
    }
  }
}

async function costsOfNewMessages(app: App, lines: number) {
  // The answer holds for any number of requests until lift() is called, which lets the next run
  // serve a history of another length.
  const lift = answerNext({ name: 'wukongMessageChat', data: historyOf(lines), times: Infinity })
  await openChat(app, 'newcomer', 'service')
  await chatLines(app, `第 ${lines} 条`).waitFor()
  await app.page.evaluate(scrollThrough, lines)
  const { cost } = await meter(app.page)

  const costs: number[] = []
  for (let number = 1; number <= NEW_MESSAGES; number++) {
    const content = `新消息 ${number}`
    const receive = () => {
      sendChat({ from: 'service', to: 'newcomer', content })
      return app.page.evaluate(awaitLastLine, content)
    }
    costs.push(await cost(receive))
  }
  lift()
  return costs
}

test('one more message in a long chat', async ({ app }) => {
  const short = fastest(await costsOfNewMessages(app, 20))
  await app.page.goto('about:blank')
  // The first message is set apart and reported on its own, so that it does not count among the
  // later ones.
  const [first = NaN, ...later] = await costsOfNewMessages(app, 2000)
  report({ name: 'One more message in a chat of 20 lines', value: short, unit: 'ms' })
  report({ name: 'One more message in a chat of 2,000 lines', value: fastest(later), unit: 'ms', limit: 2 * short })
  report({ name: 'Once, after scrolling through all 2,000: letting the old rows go', value: first, unit: 'ms' })
})
