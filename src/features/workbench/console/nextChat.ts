import { openAddress } from '@/platform/navigation'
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

/** The console may give the open page the address of another chat. A page reads its address only once, so it is replaced. */
export async function openNextChat(address: string) {
  chatsOpened++
  await unfinished
  await openAddress(address, 'reLaunch')
}
