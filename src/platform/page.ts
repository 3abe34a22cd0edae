import { ignore } from '@/utils/async'

// Services of the page on top. Each may be refused while a page is leaving, which is harmless.

export function setPageTitle(title: string) {
  uni.setNavigationBarTitle({ title, fail: ignore })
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

/** Hears the app come back to the front, whichever page is on top. Returns the function that stops hearing. */
export function onAppResume(listener: () => void) {
  uni.onAppShow(listener)
  return () => uni.offAppShow(listener)
}
