import { accentStrongColor } from '@/utils/theme'

export interface ToastOptions {
  icon?: 'none' | 'success' | 'error'
  duration?: number
  /** Block taps while it shows. */
  mask?: boolean
}

interface Overlay {
  title: string
  /** Blocks taps while it shows. */
  mask: boolean
}

/** The overlay of a task. It outlasts whatever the server answers meanwhile. */
interface Cover extends Overlay {
  isPageOnTop: () => boolean
}

// Toast and overlay share one slot, in which the newer one takes the place of the other.
let lastToast = { title: '', icon: 'none' as ToastOptions['icon'], endsAt: 0 }
let overlay: Overlay | undefined
let covers: Cover[] = []
let openDialogs = 0

/** No cover stands over a dialog that asks the user something, nor over another page. */
const currentCover = () => (openDialogs ? undefined : covers.filter((cover) => cover.isPageOnTop()).pop())
const restOfToast = () => lastToast.endsAt - Date.now()

export function toast(title: string, { icon = 'none', duration = 1500, mask = false }: ToastOptions = {}) {
  overlay = undefined
  lastToast = { title, icon, endsAt: Date.now() + duration }
  uni.showToast({ title, icon, duration, mask })
  if (currentCover()) setTimeout(keepCovered, 50)
}

/** Most tasks end with their toast. Under one that goes on, the page stays blocked until the cover is back. */
function keepCovered() {
  const { title, icon } = lastToast
  const duration = restOfToast()
  if (currentCover()?.mask && duration > 0) uni.showToast({ title, icon, duration, mask: true })
  setTimeout(restoreCover, duration)
}

/** Shows the last toast for the rest of its time, if it has any left. */
export function resumeToast() {
  const { title, icon } = lastToast
  const duration = restOfToast()
  if (duration > 0) toast(title, { icon, duration })
}

export const toastSuccess = (title: string, options?: ToastOptions) => toast(title, { ...options, icon: 'success' })
export const toastError = (title: string, options?: ToastOptions) => toast(title, { ...options, icon: 'error' })

/** Any answer takes this overlay down. `withLoading` keeps one until its task has ended. */
export const showLoading = (title = '', { mask = true } = {}) => show({ title, mask })

function show(next: Overlay) {
  overlay = next
  lastToast.endsAt = 0
  uni.showLoading({ title: next.title, mask: next.mask })
}

export function hideLoading() {
  const cover = currentCover()
  if (cover) {
    if (overlay !== cover && restOfToast() <= 0) show(cover)
    return
  }
  // Hiding an overlay that is not there would close a fresh toast.
  if (overlay) uni.hideLoading()
  overlay = undefined
}

/** Covers a page until the function that it returns is called. */
export function coverPage(cover: Cover) {
  covers.push(cover)
  lastToast.endsAt = 0
  // A task that needs no answer has ended by then, and nothing flashes.
  setTimeout(() => covers.includes(cover) && hideLoading())
  return () => {
    covers = covers.filter((other) => other !== cover)
    hideLoading()
  }
}

/** Draws the covers anew, for another page on top or after what had taken their place. A phone hides them by itself too. */
export function restoreCover() {
  if (!covers.length) return
  if (currentCover()) overlay = undefined
  hideLoading()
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
  openDialogs++
  restoreCover()
  const answer = new Promise<T>(show).finally(() => {
    openDialog = undefined
    openDialogs--
    restoreCover()
  })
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
