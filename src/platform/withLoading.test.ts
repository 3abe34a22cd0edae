import { beforeEach, expect, it, vi } from 'vitest'
import { phone } from '@testing/phone'
import { deferred } from '@testing/scope'
import { device } from './device'
import { alert, restoreCover, toast } from './feedback'
import { withLoading } from './withLoading'

/** What stands in the phone's one slot for overlays and toasts. */
let slot = ''

beforeEach(() => {
  vi.useFakeTimers()
  slot = ''
  Object.assign(uni, {
    showLoading: ({ title }: { title: string }) => (slot = `loading ${title}`),
    // Clears an overlay only, so hiding the loading leaves a toast that has replaced it.
    hideLoading: () => slot.startsWith('loading') && (slot = ''),
    showToast({ title, duration, mask }: UniApp.ShowToastOptions) {
      slot = `${mask ? 'masked ' : ''}toast ${title}`
      // The title is compared again when time is up, so an expired toast does not wipe something
      // newer from the slot.
      setTimeout(() => slot.endsWith(title ?? '') && (slot = ''), duration)
    },
  })
})

const afterMs = async (ms: number) => {
  await vi.advanceTimersByTimeAsync(ms)
  return slot
}

/**
 * Starts a covered task that stays pending until `end` resolves it; `end` returns the promise of
 * `withLoading`, so awaiting it includes the uncovering.
 */
function begin(title: string) {
  const task = deferred<void>()
  const covered = withLoading(() => task.promise, title)
  return { end: () => (task.resolve(), covered) }
}

it('keeps a page covered through toasts until its task has ended', async () => {
  const task = begin('提交中')
  // Even zero milliseconds matter: the cover is drawn from a timer, not during the call.
  expect(await afterMs(0)).toBe('loading 提交中')
  toast('别的消息', { duration: 1000 })
  expect(await afterMs(100)).toBe('masked toast 别的消息')
  // 100 and 900 ms make up the toast's 1000, after which the cover returns because the task is
  // still pending.
  expect(await afterMs(900)).toBe('loading 提交中')
  await task.end()
  expect(await afterMs(0)).toBe('')
})

it('gives way to the toast with which its task ends, and draws nothing for a task without a wait', async () => {
  const task = begin('提交中')
  await afterMs(0)
  toast('保存失败', { duration: 1000 })
  await task.end()
  // The toast has lost its mask, since no task needs the page covered any more.
  expect(await afterMs(100)).toBe('toast 保存失败')
  expect(await afterMs(900)).toBe('')

  const show = vi.spyOn(uni, 'showLoading')
  // No timer has run between start and end, so the overlay was never due.
  await begin('提交中').end()
  const broken = () => {
    throw new Error('no request')
  }
  // `broken` throws before it returns a promise; `withLoading` still turns that into a rejection
  // and removes its cover.
  await expect(withLoading(broken)).rejects.toThrow('no request')
  await afterMs(100)
  expect(show).not.toHaveBeenCalled()
})

it('covers neither a dialog nor a page opened on top, and comes back after both', async () => {
  // With two covers the later one shows, and ending it brings back the title of the first.
  const [outer, inner] = [begin('提交中'), begin('上传中')]
  expect(await afterMs(0)).toBe('loading 上传中')
  await inner.end()
  expect(await afterMs(0)).toBe('loading 提交中')

  const asked = alert({ content: '?' })
  // Read without advancing the timers: the cover must be gone as soon as the dialog opens.
  expect(slot).toBe('')
  phone.modals[0]?.close(true)
  await asked
  expect(slot).toBe('loading 提交中')

  // A toast may outlast the dialog over which it was shown.
  const askedAgain = alert({ content: '?' })
  toast('别的消息', { duration: 1000 })
  await afterMs(100)
  phone.modals[1]?.close(true)
  await askedAgain
  // The toast keeps its remaining 900 ms but is masked again, as the closed dialog no longer needs
  // the page free.
  expect(slot).toBe('masked toast 别的消息')
  expect(await afterMs(900)).toBe('loading 提交中')

  phone.pages.push({ route: 'chat' })
  // Called by hand here, as the `onShow` hook of `pageCovers` does when a page appears.
  restoreCover()
  expect(slot).toBe('')
  phone.pages.pop()
  restoreCover()
  expect(slot).toBe('loading 提交中')
  await outer.end()
  expect(await afterMs(0)).toBe('')
})

it('leaves HarmonyOS uncovered after its task, where a toast does not take the place of the overlay', async () => {
  vi.spyOn(device.system, 'os').mockReturnValue('harmony')
  const open: string[] = []
  // Each show adds an entry and a hide empties the list, so an overlay left open stays visible to
  // the test.
  Object.assign(uni, {
    showLoading: ({ title }: { title: string }) => open.push(title),
    hideLoading: () => open.splice(0),
    showToast: vi.fn(),
  })
  const task = begin('提交中')
  await afterMs(0)
  toast('重试中')
  await afterMs(50)
  // A single entry proves that the toast did not open a second overlay.
  expect(open).toEqual(['提交中'])

  toast('保存失败')
  await task.end()
  // Waits well past the end, so that a cover restored late would be caught too.
  await afterMs(2000)
  expect(open).toEqual([])
  expect(uni.showToast).toHaveBeenCalledTimes(2)
})
