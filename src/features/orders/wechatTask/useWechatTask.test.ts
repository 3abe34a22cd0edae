/*
 * Checks the states of a handed-over task by answering its questions by hand. `ask` stores one
 * deferred per call in `answers`, so a test chooses the order in which they resolve, and
 * `page.comeBack` plays the user's return.
 */
import { deferred, inPage } from '@testing/scope'
import { expect, it, vi } from 'vitest'
import { useWechatTask } from './useWechatTask'

const page = vi.hoisted(() => ({ comeBack: () => {} }))
vi.mock('@/composables/usePageShow', () => ({ usePageReturn: (task: () => void) => (page.comeBack = task) }))

function setUp() {
  const answers: ReturnType<typeof deferred<boolean>>[] = []
  const onSettled = vi.fn()
  function ask() {
    const answer = deferred<boolean>()
    answers.push(answer)
    return answer.promise
  }
  return { answers, onSettled, task: inPage(() => useWechatTask(ask, onSettled)).result }
}

it('asks at every return until it is settled, and not before anything was handed over', async () => {
  const { answers, onSettled, task } = setUp()
  page.comeBack()
  expect(answers).toHaveLength(0)

  task.become('open')
  // A no puts the task back to open, so the second return asks again; after the yes, a third
  // return adds no question.
  for (const settled of [false, true]) {
    page.comeBack()
    expect(task.state).toBe('asking')
    answers.at(-1)?.resolve(settled)
    await vi.waitFor(() => expect(task.state).toBe(settled ? 'settled' : 'open'))
  }
  page.comeBack()
  expect([answers.length, onSettled.mock.calls.length]).toEqual([2, 1])
})

it('goes by the newest question, and by what the page has learned since', async () => {
  const { answers, onSettled, task } = setUp()
  task.become('open')
  page.comeBack()
  page.comeBack()
  answers[1]?.resolve(true)
  await vi.waitFor(() => expect(onSettled).toHaveBeenCalledOnce())
  // The newer question has settled the task, so this late no is dropped.
  answers[0]?.resolve(false)
  await answers[0]?.promise
  expect(task.state).toBe('settled')

  task.become('open')
  page.comeBack()
  // `become` cancels the question under way: its yes neither changes the state nor calls
  // `onSettled` a second time.
  task.become('none')
  answers[2]?.resolve(true)
  await answers[2]?.promise
  expect([task.state, onSettled.mock.calls.length]).toEqual(['none', 1])
})
