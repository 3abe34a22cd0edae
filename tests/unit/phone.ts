import { vi } from 'vitest'
import type { HttpRequest } from '@/platform/http'

type Outcome = { status?: number; body?: unknown } | { errMsg: string }
type Callbacks = { success?: (result: object) => void; fail?: (failure: object) => void }
type Sent = HttpRequest & { formData?: object }

const freshState = () => ({
  storage: new Map<string, string>(),
  requests: [] as Sent[],
  toasts: [] as string[],
  /** The modals shown so far; `close(true)` confirms one. */
  modals: [] as { title?: string; content?: string; close(confirm: boolean): void }[],
  /** Such as "navigateTo /pages/login/index" and "back". */
  navigations: [] as string[],
  /** Lets every navigation go without effect and without a callback. */
  dropsNavigations: false,
  screenStaysOn: false,
  pages: [{ route: 'pages/index/index' }] as { route: string; $page?: { options?: object; openType?: string } }[],
  /** The show and hide hooks of the open page. */
  pageHooks: { show: [] as (() => unknown)[], hide: [] as (() => unknown)[] },
  /** Answers each request; replace it in a test. */
  server: (_request: Sent): Outcome | Promise<Outcome> => ({ body: { code: 200 } }),
})

const heard = { show: new Set<() => void>(), hide: new Set<() => void>() }
const openModals: ((confirm: boolean) => void)[] = []

/** The framework as far as unit tests need it, with everything that the app did to it laid open. */
export const phone = {
  ...freshState(),

  reset() {
    Object.assign(phone, freshState())
    vi.stubGlobal('uni', createUni())
    vi.stubGlobal('getCurrentPages', () => [...phone.pages])
  },

  /** The app goes to the background, or comes back from it. */
  turn: (event: 'show' | 'hide') => heard[event].forEach((listener) => listener()),

  /** The open page goes out of view, or comes back into it. */
  turnPage: (event: 'show' | 'hide') => phone.pageHooks[event].forEach((hook) => hook()),

  /** Cancels what a test has left open, since the next modal waits for it. */
  closeModals: () => openModals.splice(0).forEach((close) => close(false)),
}

function createUni() {
  const navigation = (method: string) => (options: Callbacks & { url?: string }) => {
    phone.navigations.push(`${method} ${options.url ?? ''}`.trim())
    if (!phone.dropsNavigations) options.success?.({})
  }

  const transport =
    (encode: (body: unknown) => unknown) =>
    async ({ success, fail, ...request }: Sent & Callbacks) => {
      phone.requests.push(request)
      const outcome = await phone.server(request)
      if ('errMsg' in outcome) fail?.(outcome)
      else success?.({ statusCode: outcome.status ?? 200, data: encode(outcome.body ?? '') })
    }

  return {
    getStorageSync: (key: string) => JSON.parse(phone.storage.get(key) ?? '""'),
    setStorageSync: (key: string, value: unknown) => phone.storage.set(key, JSON.stringify(value)),
    removeStorageSync: (key: string) => phone.storage.delete(key),
    clearStorageSync: () => phone.storage.clear(),
    request: transport((body) => body),
    uploadFile: transport((body) => (typeof body === 'string' ? body : JSON.stringify(body))),
    showToast: ({ title }: { title: string }) => phone.toasts.push(title),
    showLoading: vi.fn(),
    hideLoading: vi.fn(),
    showModal({ success, ...modal }: Callbacks) {
      const close = (confirm: boolean) => success?.({ confirm })
      phone.modals.push({ ...modal, close })
      openModals.push(close)
    },
    navigateTo: navigation('navigateTo'),
    redirectTo: navigation('redirectTo'),
    reLaunch: navigation('reLaunch'),
    switchTab: navigation('switchTab'),
    navigateBack: navigation('back'),
    setKeepScreenOn: ({ keepScreenOn }: { keepScreenOn: boolean }) => (phone.screenStaysOn = keepScreenOn),
    onAppShow: (listener: () => void) => heard.show.add(listener),
    offAppShow: (listener: () => void) => heard.show.delete(listener),
    onAppHide: (listener: () => void) => heard.hide.add(listener),
    offAppHide: (listener: () => void) => heard.hide.delete(listener),
  }
}
