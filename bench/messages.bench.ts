import type { ImSessionRecord } from '@/api/types/im'
import { answerNext } from '../sandbox/core/faults'
import { test } from '../tests/support/journey'
import { fastest, meter, report } from './support/measure'

// All share one avatar: the figure is for searching and drawing, without the downloads that follow.
const sessions = Array.from({ length: 2000 }, (_, index): ImSessionRecord => ({
  user_id: `im:trainee-${index}`,
  nickname: `学员${index + 1}`,
  avatar: '/static/icon/logo.png',
  last_msg_time: Date.now() - index * 3_600_000,
  unread_count: index % 3,
  last_message: { content: `请问订单 ${index} 发货了吗？` },
}))

/** Runs in the page, so that the driver's own search for elements is not counted. */
function typeAndAwaitRow(text: string) {
  const field = document.querySelector('input') as HTMLInputElement
  const isDrawn = () => document.querySelector('.conversation__sender')?.textContent === text
  return new Promise<void>((resolve) => {
    const observer = new MutationObserver(() => isDrawn() && resolve(observer.disconnect()))
    observer.observe(document.body, { childList: true, subtree: true, characterData: true })
    field.value = text
    field.dispatchEvent(new Event('input', { bubbles: true }))
  })
}

test('searching the message tab', async ({ app }) => {
  answerNext({ name: 'getWkSession', data: { sessions }, times: Infinity })
  await app.open('/pages/message/index', { as: 'admin' })
  await app.sees('学员1')
  const { cost } = await meter(app.page)

  // Each text replaces every row on the screen, which is the most that one keystroke can cost.
  const costs: number[] = []
  for (const digit of [2, 3, 4, 5, 6, 7, 8, 9, 1]) {
    costs.push(await cost(() => app.page.evaluate(typeAndAwaitRow, `学员${digit}`)))
  }
  report({ name: 'A search keystroke over 2,000 conversations', value: fastest(costs), unit: 'ms', limit: 50 })
})
