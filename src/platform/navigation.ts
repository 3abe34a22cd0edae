import { getCurrentInstance } from 'vue'
import { asText } from '@/utils/loose'
import { decodeValue, splitAddress, withQuery, type Query } from '@/utils/url'
import { device } from './device'
import type { Answers } from './events'
import { resumeToast } from './feedback'

export type NavigationMethod = 'navigateTo' | 'redirectTo' | 'reLaunch' | 'switchTab'

export const HOME_PATH = '/pages/index/index'
export const MINE_PATH = '/pages/mine/index'
export const LOGIN_PATH = '/pages/login/index'

const TAB_PATHS = [HOME_PATH, '/pages/message/index', '/pages/live/files/course/index', MINE_PATH]

export const isTabPath = (address: string) => TAB_PATHS.includes(address.split('?')[0] ?? '')

const LONGEST_OPENING_MS = 5000

interface Opening {
  method?: NavigationMethod
  /** Hears what the opened page answers with `useOpener`. */
  answers?: { [Answer in keyof Answers]?: (...payload: Answers[Answer]) => unknown }
}

/**
 * Opens a page and resolves with whether that worked. The query is encoded here and decoded by `usePageQuery`:
 * no caller does either. A query that is already part of `path` must be encoded.
 */
export function toPath(path: string, query: Query = {}, { method = 'navigateTo', answers }: Opening = {}) {
  if (!path) return Promise.resolve(false)
  return new Promise<boolean>((resolve) => {
    const options = {
      url: withQuery(path, query),
      events: answers,
      success: () => resolve(true),
      fail: () => resolve(false),
    }
    const operations = {
      navigateTo: () => uni.navigateTo(options),
      redirectTo: () => uni.redirectTo(options),
      reLaunch: () => uni.reLaunch(options),
      switchTab: () => uni.switchTab(options),
    }
    operations[method]()
    // #ifndef H5
    // A phone drops a navigation, and never calls back, while another one waits for its web view.
    setTimeout(() => resolve(isPathOnTop(path)), LONGEST_OPENING_MS)
    // #endif
  })
}

export const redirectTo = (path: string, query?: Query) => toPath(path, query, { method: 'redirectTo' })
export const reLaunch = (path: string, query?: Query) => toPath(path, query, { method: 'reLaunch' })

/** Opens an address that was written outside the app, whose values may be encoded or not. */
export function openAddress(address: string, method?: NavigationMethod) {
  const { path, query } = splitAddress(address)
  return toPath(path, query, { method })
}

export async function switchTab(path: string) {
  if (await toPath(path, {}, { method: 'switchTab' })) return true
  return device.system.os() === 'web' && reLaunch(path)
}

export function goBack(delta = 1) {
  return new Promise<boolean>((resolve) => {
    const success = () => {
      // #ifndef H5
      // A phone hides the toast as it goes back, so "保存成功" would never be seen.
      resumeToast()
      // #endif
      resolve(true)
    }
    uni.navigateBack({ delta, success, fail: () => resolve(false) })
  })
}

/** An opaque handle of the page on top, or of one further down, only for comparing. */
export const topPage = (depth = 0): unknown => getCurrentPages().reverse()[depth]

/** The page of this component, as `topPage` gives it. A component that loads late may find another page on top. */
export function ownPage(): unknown {
  const pages: unknown[] = getCurrentPages()
  for (let owner = getCurrentInstance(); owner; owner = owner.parent) {
    if (pages.includes(owner.proxy)) return owner.proxy
  }
  return topPage()
}

/** On a phone the pages that a relaunch closes stay on the stack until the new one has been set up and shown. */
export function hasPreviousPage(delta = 1) {
  const pages = getCurrentPages() as { $page?: { openType?: string } }[]
  return pages.length > delta && pages[pages.length - 1]?.$page?.openType !== 'reLaunch'
}

/** For pages that a link may have opened on an empty stack. */
export const goBackOrHome = () => (hasPreviousPage() ? goBack() : reLaunch(HOME_PATH))

/** The routes of the open pages from the bottom up, without a leading "/". */
const pageRoutes = () => getCurrentPages().map((page) => page.route ?? '')
export const currentRoute = () => pageRoutes().pop() ?? ''
export const rootRoute = () => (hasPreviousPage() ? (pageRoutes()[0] ?? '') : currentRoute())
/** On top or beneath other pages. */
export const isPathOpen = (path: string) => pageRoutes().includes(path.slice(1))
export const isPathOnTop = (address: string) => `/${currentRoute()}` === splitAddress(address).path

/** Goes back to the nearest open page of this path. Without one, the path is opened alone. */
export function goBackTo(path: string, query?: Query) {
  const delta = pageRoutes().reverse().indexOf(path.slice(1), 1)
  return delta > 0 && hasPreviousPage(delta) ? goBack(delta) : reLaunch(path, query)
}

/** The top page's query, decoded exactly once on every platform. */
export function currentPageQuery(): Record<string, string> {
  const page = getCurrentPages().pop() as { $page?: { options?: Query } } | undefined
  const read = device.system.decodesPageQuery ? String : decodeValue
  return Object.fromEntries(
    Object.entries(page?.$page?.options ?? {}).map(([key, value]) => [key, read(asText(value))]),
  )
}

/** The top page's path with its encoded query, fit for `toPath`; "" when no page is open. */
export function currentPageFullPath() {
  const route = currentRoute()
  return route && withQuery(`/${route}`, currentPageQuery())
}
