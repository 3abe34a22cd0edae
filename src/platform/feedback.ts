import { accentStrongColor } from '@/utils/theme'

export interface ToastOptions {
  icon?: 'none' | 'success' | 'error'
  duration?: number
  /** Block taps while it shows. */
  mask?: boolean
}

let loadingShown = false
let lastToast = { title: '', icon: 'none' as ToastOptions['icon'], endsAt: 0 }

export function toast(title: string, { icon = 'none', duration = 1500, mask = false }: ToastOptions = {}) {
  loadingShown = false
  lastToast = { title, icon, endsAt: Date.now() + duration }
  uni.showToast({ title, icon, duration, mask })
}

/** Shows the last toast for the rest of its time, if it has any left. */
export function resumeToast() {
  const { title, icon, endsAt } = lastToast
  const duration = endsAt - Date.now()
  if (duration > 0) toast(title, { icon, duration })
}

export const toastSuccess = (title: string, options?: ToastOptions) => toast(title, { ...options, icon: 'success' })
export const toastError = (title: string, options?: ToastOptions) => toast(title, { ...options, icon: 'error' })

export function showLoading(title = '', { mask = true } = {}) {
  loadingShown = true
  lastToast.endsAt = 0
  uni.showLoading({ title, mask })
}

export function hideLoading() {
  // Toast and overlay share one slot on a phone, so hiding an overlay that is not there would close a fresh toast.
  if (loadingShown) uni.hideLoading()
  loadingShown = false
}

export interface ModalOptions {
  title?: string
  content?: string
  confirmText?: string
  cancelText?: string
  confirmColor?: string
}

let openDialog: Promise<unknown> | undefined

async function showInTurn<T>(show: (answer: (value: T) => void) => unknown) {
  // #ifdef H5
  // The web runtime would replace an open dialog and never answer its caller. A phone shows both.
  while (openDialog) await openDialog
  // #endif
  const answer = new Promise<T>(show).finally(() => (openDialog = undefined))
  openDialog = answer
  return answer
}

const showModal = (options: ModalOptions & { showCancel?: false }) =>
  showInTurn<boolean>((answer) =>
    uni.showModal({
      confirmColor: accentStrongColor,
      ...options,
      success: (result) => answer(result.confirm),
      fail: () => answer(false),
    }),
  )

/** Shows a modal with two buttons and resolves with whether it was confirmed. */
export const confirm = (options: ModalOptions) => showModal(options)

const openAlerts = new Map<string | undefined, Promise<unknown>>()

/**
 * A modal with a single button; resolves when it has closed, be it by the button or by Android's back key. Several
 * requests may fail at once with the same text, which then shows only once.
 */
export async function alert(options: Omit<ModalOptions, 'cancelText'>) {
  const { content } = options
  const closed = openAlerts.get(content) ?? showModal({ ...options, showCancel: false })
  openAlerts.set(content, closed)
  await closed
  openAlerts.delete(content)
}

/** Shows an action sheet and resolves with the chosen item, or with undefined when it is dismissed. */
export const chooseAction = <T extends string>(items: readonly T[], { title }: { title?: string } = {}) =>
  showInTurn<T | undefined>((answer) =>
    uni.showActionSheet({
      ...(title && { title }),
      itemList: [...items],
      success: ({ tapIndex }) => answer(items[tapIndex]),
      fail: () => answer(undefined),
    }),
  )
