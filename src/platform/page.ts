import { ignore } from '@/utils/async'
import type { Frame } from './device/pusher'
import type { Answers } from './events'

// Services of the page on top. Each may be refused while a page is leaving, which is harmless.

export function setPageTitle(title: string) {
  uni.setNavigationBarTitle({ title, fail: ignore })
}

/** Only a mini program's host has a share menu of its own. */
export function enableShareMenu() {
  if (typeof uni.showShareMenu === 'function') uni.showShareMenu({ withShareTicket: false, fail: ignore })
}

export function stopPullDownRefresh() {
  uni.stopPullDownRefresh()
}

export function scrollPageTo(scrollTop: number, duration = 300) {
  uni.pageScrollTo({ scrollTop, duration, fail: ignore })
}

export function hideKeyboard() {
  uni.hideKeyboard()
}

/** Where an element of this page or component stands; undefined when there is none. */
export function measureFrame(selector: string, owner: object) {
  return new Promise<Frame | undefined>((resolve) => {
    const report = (found: UniApp.NodeInfo | UniApp.NodeInfo[] | null) => {
      const [box] = [found].flat()
      const [top = 0, left = 0, width = 0, height = 0] = [box?.top, box?.left, box?.width, box?.height].map((side) =>
        Math.round(side ?? 0),
      )
      resolve(box ? { top, left, width, height } : undefined)
    }
    uni.createSelectorQuery().in(owner).select(selector).boundingClientRect(report).exec()
  })
}

/** The events between the page on top and the page that opened it. Call it in the page's set-up. */
export function openerChannel() {
  const page = getCurrentPages().pop() as { getOpenerEventChannel?(): UniApp.EventChannel | undefined } | undefined
  return page?.getOpenerEventChannel?.()
}

/** For a page on which the user chooses something: tells it to the page that opened this one. Call it in the set-up. */
export function useOpener() {
  const channel = openerChannel()
  return <Answer extends keyof Answers>(answer: Answer, ...payload: Answers[Answer]) =>
    void channel?.emit(answer, ...payload)
}
