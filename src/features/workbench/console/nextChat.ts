import { coverPage } from '@/platform/feedback'
import { openAddress, topPage } from '@/platform/navigation'
import { ignore } from '@/utils/async'

let chatsOpened = 0
let unfinished: Promise<unknown> = Promise.resolve()

/** For what needs the open page, such as drawing on it: the console's next chat waits for its end. */
export function beforeNextChat<T>(task: () => Promise<T>) {
  const run = task()
  unfinished = run.catch(ignore)
  return run
}

/** The function that it returns tells whether the console still shows the chat of now. */
export function watchChat() {
  const before = chatsOpened
  return () => chatsOpened === before
}

/**
 * The console may give the open page the address of another chat. A page reads its address only once, so it is replaced.
 * It is covered until then, or it would pass for that of the customer whom the console shows by now.
 */
export async function openNextChat(address: string) {
  chatsOpened++
  const page = topPage()
  // The runtime takes the page off its stack before it draws the next one.
  const isPageOnTop = () => [page, undefined].includes(topPage())
  const uncover = coverPage({ title: '加载中...', mask: true, isPageOnTop })
  await unfinished
  await openAddress(address, 'reLaunch')
  uncover()
}
