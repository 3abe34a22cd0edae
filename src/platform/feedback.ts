import { accentColor } from '@/utils/theme'

export interface ToastOptions {
  icon?: 'none' | 'success' | 'error'
  duration?: number
  /** Block taps while it shows. */
  mask?: boolean
}

let loadingShown = false

export function toast(title: string, { icon = 'none', duration = 1500, mask = false }: ToastOptions = {}) {
  loadingShown = false
  uni.showToast({ title, icon, duration, mask })
}

export const toastSuccess = (title: string, options?: ToastOptions) => toast(title, { ...options, icon: 'success' })
export const toastError = (title: string, options?: ToastOptions) => toast(title, { ...options, icon: 'error' })

export function showLoading(title = '', { mask = true } = {}) {
  loadingShown = true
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
  showCancel?: boolean
}

/** Shows a modal and resolves with whether it was confirmed. */
export function confirm(options: ModalOptions) {
  return new Promise<boolean>((resolve) => {
    uni.showModal({
      confirmColor: accentColor,
      ...options,
      success: (answer) => resolve(answer.confirm),
      fail: () => resolve(false),
    })
  })
}

/** A modal without a cancel button; resolves when it has closed. */
export async function alert(options: Omit<ModalOptions, 'showCancel' | 'cancelText'>) {
  await confirm({ ...options, showCancel: false })
}

/** Shows an action sheet and resolves with the chosen item, or with undefined when it is dismissed. */
export function chooseAction<T extends string>(items: readonly T[], { title }: { title?: string } = {}) {
  return new Promise<T | undefined>((resolve) => {
    uni.showActionSheet({
      ...(title && { title }),
      itemList: [...items],
      success: ({ tapIndex }) => resolve(items[tapIndex]),
      fail: () => resolve(undefined),
    })
  })
}
